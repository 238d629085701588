import {asList, asRecord, asText} from '../../core/readers';
import {tr} from '../../i18n';
import type {Candidate} from '../records';
import '../texts/profile';

/** One entry of a candidate's profile: a course of study, a job or a supporter. */
export interface Milestone {
  title: string;
  place: string;
  /** The field of study. */
  field: string;
  dates: string;
}

/** What a candidate says about herself besides her manifesto. */
export interface Qualifications {
  education: Milestone[];
  work: Milestone[];
  specialisation: string;
  certifications: string[];
  supporters: Milestone[];
  /** Education and experience as plain text, as older profiles have them. */
  plainTexts: string[];
}

/** Returns a period such as "2009 — 2013". */
const years = (start: unknown, end: string) => `${asText(start)} — ${end}`.trim();

export function readQualifications({qualifications}: Partial<Candidate>): Qualifications {
  const record = asRecord(qualifications);
  const present = tr('elections.profile.present');
  const educationText = typeof record.education === 'string' ? record.education.trim() : '';
  return {
    education: educationText
      ? []
      : asList(record.education)
          .map(asRecord)
          .map(({degree, qualification, institution, field, startYear, endYear}) => ({
            title: asText(degree) || asText(qualification),
            place: asText(institution),
            field: asText(field),
            dates: years(startYear, asText(endYear) || present),
          })),
    work: asList(record.workExperience)
      .map(asRecord)
      .map(({title, organization, startYear, endYear, current}) => {
        const end = current ? present : asText(endYear);
        return {
          title: asText(title),
          place: asText(organization),
          field: '',
          dates: end ? years(startYear, end) : asText(startYear),
        };
      }),
    specialisation: asText(record.specialization),
    certifications: asList(record.certifications).map(asText).filter(Boolean),
    supporters: [
      ...supporter('elections.profile.proposer', record.proposer),
      ...supporter('elections.profile.seconder', record.seconder),
    ],
    plainTexts: educationText
      ? [
          tr('elections.profile.educationValue', {value: educationText}),
          ...(asText(record.experience)
            ? [tr('elections.profile.experienceValue', {value: asText(record.experience)})]
            : []),
        ]
      : [],
  };
}

function supporter(title: 'elections.profile.proposer' | 'elections.profile.seconder', answer: unknown) {
  if (!answer) return [];
  const {name, memberId, date} = asRecord(answer);
  const id = asText(memberId) || '—';
  return [
    {
      title: tr(title, {name: asText(name)}),
      place: tr('elections.profile.memberId', {id, date: asText(date)}),
      field: '',
      dates: '',
    },
  ];
}
