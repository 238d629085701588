import type {ReactNode} from 'react';
import {Card, CardHeader, KeyValue, space} from '../../../ui';

interface ReviewCardProps {
  title: string;
  rows: readonly {label: string; value: ReactNode; mono?: boolean}[];
}

export const ReviewCard = ({title, rows}: ReviewCardProps) => (
  <Card style={{gap: space.s}}>
    <CardHeader title={title} />
    <KeyValue rows={rows} />
  </Card>
);
