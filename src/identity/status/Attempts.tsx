import {useState} from 'react';
import {Pressable, StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {fmtDate, fmtDateTime} from '../../i18n/dates';
import {Card, color, Icon, IconBadge, space, Txt} from '../../ui';
import {ReviewChip} from '../kit/ReviewChip';
import {lastChange} from '../result/resultWords';
import {type ReviewCheck, reviewChecks} from '../review/reviewChecks';
import '../texts/status';
import {submissionState, type VerificationSession} from '../verification/VerificationSession';
import {attemptChip, checkChip, levelOfAttempt} from './attemptWords';

const SHOWN_ATTEMPTS = 5;

/** Lists the member's attempts, newest first. A press shows the checks of one attempt. */
export function Attempts({
  sessions,
  registeredWithMrz,
}: {
  sessions: VerificationSession[];
  registeredWithMrz: boolean;
}) {
  const [openId, setOpenId] = useState<string | null>(null);
  return (
    <Card padding={0}>
      {sessions.slice(0, SHOWN_ATTEMPTS).map((session, index) => {
        const isOpen = session.id === openId;
        return (
          <View key={session.id} style={index > 0 && styles.divided}>
            <AttemptButton
              session={session}
              isLatest={index === 0}
              isOpen={isOpen}
              onPress={() => setOpenId(isOpen ? null : session.id)}
            />
            {isOpen && <AttemptDetails session={session} registeredWithMrz={registeredWithMrz} />}
          </View>
        );
      })}
    </Card>
  );
}

interface AttemptButtonProps {
  session: VerificationSession;
  isLatest: boolean;
  isOpen: boolean;
  onPress: () => void;
}

function AttemptButton({session, isLatest, isOpen, onPress}: AttemptButtonProps) {
  const {t} = useT();
  const chip = attemptChip(session);
  const date = fmtDate(session.createdAt, true) ?? '—';
  const attempt = t(isLatest ? 'liveness.vs.latestAttempt' : 'liveness.vs.earlierAttempt');
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={[attempt, date, chip.label.toLowerCase()].join(', ')}
      accessibilityState={{expanded: isOpen}}
      onPress={onPress}
      style={({pressed}) => [styles.row, pressed && styles.pressed]}
    >
      <IconBadge icon="clock" tone="fog" size={40} />
      <View style={styles.words}>
        <Txt variant="strongS">{date + (isLatest ? t('liveness.vs.latestTag') : '')}</Txt>
        <Txt variant="small" color={color.slate}>
          {t('liveness.vs.levelLine', {level: levelOfAttempt(session.level)})}
        </Txt>
        <ReviewChip {...chip} style={styles.chip} />
      </View>
      <View style={isOpen && styles.turned}>
        <Icon name="chevron-down" size={18} color={color.ink3} />
      </View>
    </Pressable>
  );
}

const SHOWN_CHECKS: ReviewCheck['key'][] = ['document', 'text', 'face', 'liveness'];

function AttemptDetails({
  session,
  registeredWithMrz,
}: {
  session: VerificationSession;
  registeredWithMrz: boolean;
}) {
  const {t} = useT();
  const submission = submissionState(session);
  const {status, reviewNotes: note} = session;
  const when = fmtDateTime(lastChange(session));
  const wasChecked = submission !== 'notSent' && submission !== 'closed';
  return (
    <View style={styles.details}>
      {wasChecked ? (
        reviewChecks({session, submission, registeredWithMrz})
          .filter(({key}) => SHOWN_CHECKS.includes(key))
          .map(({key, title, state}) => (
            <View key={key} style={styles.check}>
              <Txt variant="bodyS" style={styles.words}>
                {title}
              </Txt>
              <ReviewChip {...checkChip(state)} style={styles.centred} />
            </View>
          ))
      ) : (
        <Txt variant="bodyS" color={color.slate}>
          {t(submission === 'closed' ? 'liveness.vs.closedNote' : 'liveness.vs.notSentNote')}
        </Txt>
      )}
      {note && (status === 'REJECTED' || status === 'REVISION_REQUESTED') && (
        <Txt variant="bodyS">{t('liveness.vs.officerNote', {note})}</Txt>
      )}
      {when && (
        <View style={styles.check}>
          <Txt variant="small" color={color.slate} style={styles.words}>
            {t('liveness.vs.lastUpdated')}
          </Txt>
          <Txt variant="small">{when}</Txt>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  divided: {borderTopWidth: 1, borderTopColor: color.divider},
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m, padding: space.m, paddingHorizontal: 14},
  pressed: {opacity: 0.7},
  words: {flex: 1, minWidth: 0},
  chip: {marginTop: 6},
  centred: {alignSelf: 'center'},
  turned: {transform: [{rotate: '180deg'}]},
  details: {gap: space.s, paddingHorizontal: 14, paddingBottom: 14},
  check: {minHeight: 28, flexDirection: 'row', alignItems: 'center', gap: space.m},
});
