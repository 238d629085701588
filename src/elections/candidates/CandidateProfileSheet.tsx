import type {ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {type TextKey, useT} from '../../i18n';
import {BottomSheet, color, Pill, space, Txt} from '../../ui';
import type {Candidate} from '../records';
import {CandidatePhoto} from './CandidatePhoto';
import {candidateNameOf, candidateNumberOf, candidatePartyOf} from './candidates';
import {type Milestone, readQualifications} from './qualifications';
import '../texts/elections';
import '../texts/profile';

interface CandidateProfileSheetProps {
  /** Whose profile is open. */
  candidate: Candidate | null;
  onClose: () => void;
}

/** A candidate's public profile, over the lower part of the screen. */
export function CandidateProfileSheet({candidate, onClose}: CandidateProfileSheetProps) {
  const {t} = useT();
  const ballotNumber = candidate && candidateNumberOf(candidate);
  return (
    <BottomSheet
      visible={candidate !== null}
      kicker={ballotNumber ? t('elections.ballotNo', {no: ballotNumber}) : undefined}
      title={candidate ? candidateNameOf(candidate) : ''}
      leading={candidate && <CandidatePhoto candidate={candidate} size={56} />}
      onClose={onClose}
      closeLabel={t('elections.profile.close')}
      comesIntoView={false}
    >
      {candidate && <Profile candidate={candidate} />}
    </BottomSheet>
  );
}

const STATUS_PILLS: Record<string, {label: TextKey; tone: 'grey' | 'ok'} | undefined> = {
  APPROVED: {label: 'elections.profile.status.APPROVED', tone: 'grey'},
  GAZETTED: {label: 'elections.profile.status.GAZETTED', tone: 'ok'},
};

function Profile({candidate}: {candidate: Candidate}) {
  const {t} = useT();
  const party = candidatePartyOf(candidate);
  const statusPill = STATUS_PILLS[candidate.status ?? ''];
  const {education, work, specialisation, certifications, supporters, plainTexts} =
    readQualifications(candidate);
  const {manifesto} = candidate;
  const hasEntries = [education, work, certifications, supporters, plainTexts].some(list => list.length > 0);
  return (
    <>
      {party !== '' && <Txt color={color.slate}>{party}</Txt>}
      {statusPill && <Pill tone={statusPill.tone} label={t(statusPill.label)} />}
      {manifesto && (
        <Section title="elections.profile.manifesto">
          <Txt color={color.ink2}>{manifesto}</Txt>
        </Section>
      )}
      <Milestones title="elections.profile.education" list={education} />
      <Milestones title="elections.profile.work" list={work} />
      {specialisation !== '' && (
        <Section title="elections.profile.specialisation">
          <Txt color={color.ink2}>{specialisation}</Txt>
        </Section>
      )}
      {certifications.length > 0 && (
        <Section title="elections.profile.certifications">
          <View style={styles.pills}>
            {certifications.map(name => (
              <Pill key={name} tone="grey" label={name} />
            ))}
          </View>
        </Section>
      )}
      <Milestones title="elections.profile.nomination" list={supporters}>
        <Txt variant="small" color={color.slate}>
          {t('elections.profile.supportRule')}
        </Txt>
      </Milestones>
      {plainTexts.length > 0 && (
        <Section title="elections.profile.qualifications">
          {plainTexts.map(line => (
            <Txt key={line} color={color.ink2}>
              {line}
            </Txt>
          ))}
        </Section>
      )}
      {!manifesto && !specialisation && !hasEntries && (
        <Txt color={color.slate}>{t('elections.profile.none')}</Txt>
      )}
    </>
  );
}

function Section({title, children}: {title: TextKey; children: ReactNode}) {
  const {t} = useT();
  return (
    <View style={styles.section}>
      <Txt variant="rowTitle" accessibilityRole="header">
        {t(title)}
      </Txt>
      {children}
    </View>
  );
}

interface MilestonesProps {
  title: TextKey;
  list: Milestone[];
  children?: ReactNode;
}

const Milestones = ({title, list, children}: MilestonesProps) =>
  list.length > 0 && (
    <Section title={title}>
      {list.map((milestone, index) => (
        <View key={`${index} ${milestone.title}`} style={styles.milestone}>
          <View style={styles.dot} />
          <View style={styles.lines}>
            {milestone.title !== '' && <Txt variant="strongS">{milestone.title}</Txt>}
            {[milestone.place, milestone.field].filter(Boolean).map(line => (
              <Txt key={line} variant="bodyS" color={color.slate}>
                {line}
              </Txt>
            ))}
            {milestone.dates !== '' && (
              <Txt variant="code" color={color.slate}>
                {milestone.dates}
              </Txt>
            )}
          </View>
        </View>
      ))}
      {children}
    </Section>
  );

const styles = StyleSheet.create({
  section: {gap: space.s, paddingTop: space.m, borderTopWidth: 1, borderTopColor: color.divider},
  pills: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  milestone: {flexDirection: 'row', gap: space.m},
  dot: {width: 8, height: 8, borderRadius: 4, marginTop: 6, backgroundColor: color.brand},
  lines: {flex: 1, minWidth: 0},
});
