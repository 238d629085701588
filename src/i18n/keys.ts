import type {AccountTexts} from '../account/texts/keys';
import type {AppTexts} from '../app/texts';
import type {ElectionRecordTexts} from '../elections/texts/records';
import type {IdentityTexts} from '../identity/texts/keys';
import type {CommonTexts} from './common';
import type {NavTexts} from './nav';

/** One line for each text table of the app. Only types are imported here, so no table loads because of it. */
type AllTexts = CommonTexts & NavTexts & AppTexts & AccountTexts & IdentityTexts & ElectionRecordTexts;

export type TextKey = keyof AllTexts;

/** The base of a plural family, which stands in the tables as base.one and base.other. */
export type PluralKey = TextKey extends infer Key
  ? Key extends `${infer Base}.other`
    ? Base
    : never
  : never;
