import {useState} from 'react';
import {IdempotencyKey} from '../api/IdempotencyKey';

/** Returns an `IdempotencyKey` that lasts as long as its page. */
export const useIdempotencyKey = () => useState(() => new IdempotencyKey())[0];
