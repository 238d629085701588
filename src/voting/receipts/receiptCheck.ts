import {WEB_ADDRESS} from '../../core/build/config';

/** Where members check a receipt's code on the web, as they would type it. */
export const RECEIPT_CHECK_ADDRESS = `${WEB_ADDRESS}/verify`;
