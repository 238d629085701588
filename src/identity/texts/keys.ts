import type {CaptureTexts} from './capture';
import type {CardReadTexts} from './cardRead';
import type {StepTexts} from './steps';
import type {UploadTexts} from './uploads';

/** One line for each table of the identity texts, which load with the screens that show them. */
export type IdentityTexts = StepTexts & CardReadTexts & CaptureTexts & UploadTexts;
