import {ProgressBar, Txt} from '../../../ui';

interface PageHeadProps {
  /** From 0 to 1. */
  progress: number;
  progressLabel: string;
  title: string;
}

/** The head of each lesson and question. */
export const PageHead = ({progress, progressLabel, title}: PageHeadProps) => (
  <>
    <ProgressBar value={progress} accessibilityLabel={progressLabel} />
    <Txt>{progressLabel}</Txt>
    <Txt variant="h1" accessibilityRole="header">
      {title}
    </Txt>
  </>
);
