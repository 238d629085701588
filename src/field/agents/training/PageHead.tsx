import {ProgressBar, Txt} from '../../../ui';

interface PageHeadProps {
  /** From 0 to 1. */
  progress: number;
  place: string;
  title: string;
}

/** The head of each lesson and question. */
export const PageHead = ({progress, place, title}: PageHeadProps) => (
  <>
    <ProgressBar value={progress} accessibilityLabel={place} />
    <Txt>{place}</Txt>
    <Txt variant="h1" accessibilityRole="header">
      {title}
    </Txt>
  </>
);
