/** One piece of a member's work, as planned before the soak begins. */
export interface SoakJob {
  name: string;
  owner: string;
  /** The name of the job that it belongs to. */
  parent?: string;
  /** The sizes of its files, in bytes. */
  files: number[];
  signed: boolean;
  /** Jobs with the same word here must arrive in their order. */
  sequence?: string;
  /** The status with which the server refuses it for good. */
  refused?: 200 | 422;
}

const PHOTO_BYTES = 200_000;

/** Two members' work, mixed: half with photos, a third belonging to something sent before, a quarter in order. */
export function planJobs(count: number, owners: string[]): SoakJob[] {
  const jobs: SoakJob[] = [];
  for (let index = 0; index < count; index++) {
    const owner = owners[index % owners.length]!;
    const earlier = jobs.filter(job => job.owner === owner);
    const parent = index % 3 === 2 ? earlier[Math.floor(Math.random() * earlier.length)] : undefined;
    const files = Array.from({length: index % 4 < 2 ? (index % 5) % 3 : 0}, () =>
      Math.ceil(Math.random() * PHOTO_BYTES),
    );
    jobs.push({
      name: `job ${index + 1}`,
      owner,
      parent: parent?.name,
      files,
      signed: index % 5 === 0,
      sequence: index % 8 < 2 ? `conversation of ${owner}` : undefined,
      refused: index % 25 === 7 ? (index % 2 ? 200 : 422) : undefined,
    });
  }
  return jobs;
}

/** Jobs that must never arrive: the refused ones and all that belongs to them. */
export function refusedNames(jobs: SoakJob[]): Set<string> {
  const names = new Set<string>();
  for (const {name, refused, parent} of jobs) if (refused || (parent && names.has(parent))) names.add(name);
  return names;
}
