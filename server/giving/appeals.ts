import type {GivingMode} from '../../src/giving/appeals';
import {mbuyu} from '../sample/organisations';

export interface PracticeAppeal {
  id: string;
  organizationId: string;
  slug: string;
  title: string;
  description: string;
  status: 'OPEN' | 'CLOSED';
  suggestedAmounts: number[];
  targetKes: number | null;
  raisedKes: number;
  donors: number;
}

/** A gift, from the payment prompt to its receipt. */
export interface Contribution {
  id: string;
  memberId: string;
  appealId: string;
  amountKes: number;
  phone: string;
  status: 'PENDING' | 'CONFIRMED' | 'QUARANTINED' | 'REFUND_DUE' | 'REFUNDED' | 'FAILED' | 'CANCELLED';
  failureReason: string | null;
  /** The day of the month on which further payment prompts come. Null for a single gift. */
  monthlyOn: number | null;
  at: number;
  receiptNumber: string | null;
  mpesaReceipt: string | null;
  isDemo: boolean;
}

export interface MonthlyGift {
  id: string;
  memberId: string;
  appealId: string;
  amountKes: number;
  phone: string;
  dayOfMonth: number;
  status: 'ACTIVE' | 'PAUSED' | 'CANCELLED';
}

export const sampleGiving = () => ({
  /** How each organisation takes gifts, by its id. Missing ones take none. */
  modes: {[mbuyu.id]: 'LIVE'} as Record<string, GivingMode>,
  /** Whether M-Pesa sends the payment prompts that it is asked for. */
  mpesa: 'works' as 'works' | 'refuses',
  appeals: [
    {
      id: 'appeal-roof',
      organizationId: mbuyu.id,
      slug: 'office-roof',
      title: 'Branch Office Roof Fund',
      description: 'The rains came through the roof of the Kisumu office. Help us to close it before April.',
      status: 'OPEN',
      suggestedAmounts: [50, 200, 500, 1000],
      targetKes: 1_200_000,
      raisedKes: 486_500,
      donors: 1312,
    },
    {
      id: 'appeal-youth',
      organizationId: mbuyu.id,
      slug: 'youth-training',
      title: 'Training for young candidates',
      description: '',
      status: 'OPEN',
      suggestedAmounts: [100, 250, 1000, 5000, 10_000],
      targetKes: null,
      raisedKes: 1_250_000,
      donors: 1,
    },
  ] as PracticeAppeal[],
  contributions: [] as Contribution[],
  monthly: [] as MonthlyGift[],
});
