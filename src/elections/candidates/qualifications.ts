import {asList, asRecord, asText} from '../../core/readers';
import {tr} from '../../i18n';
import type {Candidate} from '../records';
import '../texts/profile';

/** One entry of a candidate's profile: a course, a post or a supporter. */
export interface Milestone {
  title: string;
  place: string;
  more: string;
  dates: string;
}

/** What a candidate tells of herself besides her manifesto. */
export interface Qualifications {
  education: Milestone[];
  work: Milestone[];
  specialisation: string;
  certifications: string[];
  supporters: Milestone[];
  /** Education and experience as plain text, as older profiles have them. */
  older: string[];
}

/** Such as "2009 — 2013". */
const years = (start: unknown, end: string) => `${asText(start)} — ${end}`.trim();

export function readQualifications({qualifications}: Partial<Candidate>): Qualifications {
  const told = asRecord(qualifications);
  const present = tr('elections.profile.present');
  const inWords = typeof told.education === 'string' ? told.education.trim() : '';
  return {
    education: inWords
      ? []
      : asList(told.education)
          .map(asRecord)
          .map(({degree, qualification, institution, field, startYear, endYear}) => ({
            title: asText(degree) || asText(qualification),
            place: asText(institution),
            more: asText(field),
            dates: years(startYear, asText(endYear) || present),
          })),
    work: asList(told.workExperience)
      .map(asRecord)
      .map(({title, organization, startYear, endYear, current}) => {
        const end = current ? present : asText(endYear);
        return {
          title: asText(title),
          place: asText(organization),
          more: '',
          dates: end ? years(startYear, end) : asText(startYear),
        };
      }),
    specialisation: asText(told.specialization),
    certifications: asList(told.certifications).map(asText).filter(Boolean),
    supporters: [
      ...supporter('elections.profile.proposer', told.proposer),
      ...supporter('elections.profile.seconder', told.seconder),
    ],
    older: inWords
      ? [
          tr('elections.profile.educationValue', {value: inWords}),
          ...(asText(told.experience)
            ? [tr('elections.profile.experienceValue', {value: asText(told.experience)})]
            : []),
        ]
      : [],
  };
}

function supporter(title: 'elections.profile.proposer' | 'elections.profile.seconder', told: unknown) {
  if (!told) return [];
  const {name, memberId, date} = asRecord(told);
  const id = asText(memberId) || '—';
  return [
    {
      title: tr(title, {name: asText(name)}),
      place: tr('elections.profile.memberId', {id, date: asText(date)}),
      more: '',
      dates: '',
    },
  ];
}
