import type {AccountSetupTexts} from './accountSetup';
import type {CardDetailsTexts} from './cardDetails';
import type {CardWords} from './cardWords';
import type {ChangePinTexts} from './changePin';
import type {ConsentTexts} from './consent';
import type {DeleteAccountTexts} from './deleteAccount';
import type {IdScanTexts} from './idScan';
import type {MemberWords} from './memberWords';
import type {NewPinTexts} from './newPin';
import type {OwnPagesTexts} from './ownPages';
import type {PlaceTexts} from './places';
import type {ProfileTexts} from './profile';
import type {RecoveryTexts} from './recovery';
import type {RegistrationTexts} from './registration';
import type {SettingsTexts} from './settings';
import type {SignInTexts} from './signIn';

/** One line for each table of the account texts, which load with the screens that show them. */
export type AccountTexts = SignInTexts &
  RecoveryTexts &
  NewPinTexts &
  ChangePinTexts &
  ConsentTexts &
  RegistrationTexts &
  AccountSetupTexts &
  IdScanTexts &
  CardDetailsTexts &
  CardWords &
  PlaceTexts &
  MemberWords &
  OwnPagesTexts &
  SettingsTexts &
  ProfileTexts &
  DeleteAccountTexts;
