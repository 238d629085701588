import {useState} from 'react';
import {FormKey} from '../api/FormKey';

/** Returns a `FormKey` that lasts as long as its page. */
export const useFormKey = () => useState(() => new FormKey())[0];
