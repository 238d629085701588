import {samplePhotoUrl} from '../files';
import type {Candidate, Position} from './records';

const words = (text: string) => text.split(/,\s*/);
const FIRST_NAMES =
  words(`Neema, Baraka, Achieng, Kiprono, Wanjiku, Mutiso, Zainab, Odhiambo, Chepkemoi, Kamau, Naserian,
  Barasa, Halima, Kibet, Makena, Ouma, Nasimiyu, Githinji, Mwanaisha, Lokiru, Jerotich`);
const LAST_NAMES =
  words(`Kilonzo, Were, Chelimo, Njoroge, Abdalla, Mutinda, Akinyi, Sigei, Mwangala, Lengai, Wekesa,
  Kinyua, Kazungu, Onyango, Ekai, Muriuki, Rotich, Nduta, Barongo`);

/** Returns an invented name, always the same one for the same number. */
const personName = (number: number) =>
  `${FIRST_NAMES[number % FIRST_NAMES.length]} ${LAST_NAMES[(number * 5) % LAST_NAMES.length]}`;

const profiles: Partial<Candidate>[] = [
  {
    party: 'Umoja slate',
    manifesto:
      'A branch that answers its members: open books every quarter, one meeting in each ward every month, and a fund for members who can’t pay the fare to a meeting.',
    qualifications: {
      education: [
        {
          degree: 'BA, Community Development',
          institution: 'Maseno University',
          startYear: 2009,
          endYear: 2013,
        },
      ],
      workExperience: [
        {title: 'Ward coordinator', organization: 'Mbuyu Alliance', startYear: 2021, current: true},
        {title: 'Field officer', organization: 'Lakeside Growers', startYear: 2014, endYear: 2020},
      ],
      specialization: 'Co-operatives and small trade',
      certifications: ['Public finance', 'First aid'],
      proposer: {name: 'Ruth Adhiambo', memberId: 'MA-2024-118', date: '2 Nov'},
      seconder: {name: 'Joel Mutai', memberId: 'MA-2023-077', date: '3 Nov'},
    },
  },
  {
    party: 'Mwamko slate',
    qualifications: {education: 'Diploma in Education', experience: 'Taught for 12 years'},
  },
  {},
];

/** The only sample candidate with a photo. */
const WITH_PHOTO = '02-1';

/** Returns this many sample candidates for each race. Ballot numbers continue from one race to the next. */
export function sampleCandidates(electionId: string, positions: Position[], perRace: number[]): Candidate[] {
  const races = positions.flatMap(({id}, race) => Array<string>(perRace[race] ?? 3).fill(id));
  const from = Number(electionId.slice(-2)) * 11;
  return races.map((positionId, index) => {
    const id = `${electionId.slice(-2)}-${index + 1}`;
    return {
      id,
      positionId,
      fullName: personName(from + index),
      ballotNumber: index + 1,
      status: index % 4 ? 'GAZETTED' : 'APPROVED',
      ...profiles[index % profiles.length],
      ...(id === WITH_PHOTO && {photoUrl: samplePhotoUrl}),
    };
  });
}
