/** One piece of a member's work, as planned before the soak begins. */
export interface SoakJob {
  name: string;
  owner: string;
  /** The name of the job that this one belongs to. */
  parent?: string;
  /** The sizes of its files, in bytes. */
  files: number[];
  signed: boolean;
  /** Jobs with the same text here must arrive in order. */
  sequence?: string;
  /** The status with which the server refuses this job for good. With 200, the refusal is in the response's body. */
  refused?: 200 | 422;
}

const PHOTO_BYTES = 200_000;

/** Plans the members' jobs: 30 % with photos, a third that belong to an earlier one, a quarter in a fixed order. */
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
