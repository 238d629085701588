import {useT} from '../../i18n';
import {color, type} from '../../ui';
import {TextLink} from '../../ui/TextLink';
import {NoteCard} from '../kit/NoteCard';
import '../texts/home';
import {submissionState, type VerificationSession} from '../verification/VerificationSession';

interface StatusNoteProps {
  latestSession: VerificationSession;
  org: string;
  onOpenResult: () => void;
}

/** Shows what became of the last attempt, if the member has to do something about it. */
export function StatusNote({latestSession, org, onOpenResult}: StatusNoteProps) {
  const {t} = useT();
  const {status, reviewNotes: notes} = latestSession;
  if (status === 'REVISION_REQUESTED') {
    return (
      <NoteCard title={t('kyc.changesAsked')} body={notes ? `“${notes}”` : t('kyc.home.changes.body')} />
    );
  }
  if (status === 'REJECTED') {
    // Remove the notes' last full stop: the text around them has its own.
    const wrote = notes ? t('kyc.home.rejected.wrote', {notes: notes.replace(/\.\s*$/, '')}) : '';
    return (
      <NoteCard title={t('kyc.home.rejected.title')} body={wrote + t('kyc.home.rejected.body', {org})} />
    );
  }
  if (status === 'FAILED' && submissionState(latestSession) === 'checked') {
    return (
      <NoteCard title={t('kyc.home.failed.title')} body={t('kyc.home.failed.body')}>
        <TextLink
          label={t('kyc.home.failed.link')}
          onPress={onOpenResult}
          textStyle={[type.link, {color: color.brandDeep}]}
        />
      </NoteCard>
    );
  }
  return null;
}
