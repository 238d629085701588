import {WEB_ADDRESS} from '../../core/build/config';

/** Where anybody can check a receipt's code, as members would type it. */
export const RECEIPT_CHECK_ADDRESS = `${WEB_ADDRESS}/verify`;
