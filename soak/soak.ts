import {mkdtemp, rm} from 'node:fs/promises';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {type BrowserContext, chromium, type Page} from 'playwright';
import {testBrowser} from '../browser.mjs';
import {createServer} from '../server/app';
import type {QueuedJob} from '../server/queuedJobs';
import {SAMPLE_PIN, sampleId} from '../server/sample/people';
import {MAX_TRIES} from '../src/core/queue/sequence';
import type {Credentials, Phone} from './phone';
import {planJobs, refusedNames, type SoakJob} from './SoakJob';
import {type AnswerApi, servePhone} from './servePhone';

type PracticeServer = ReturnType<typeof createServer>;
declare const phone: Phone;

const TROUBLES = [
  ...(['answer lost', 'answer lost', 'answer lost', 'request lost', 'request lost'] as const),
  ...(['401', '429', '503', 'stalled', 'slow'] as const),
];
const pick = <Item>(items: Item[]) => items[Math.floor(Math.random() * items.length)]!;
/** After this many killed pages without a new arrival, the soak stops waiting. */
const PAGES_WITHOUT_ARRIVAL = 40;
const pause = (ms: number) => new Promise(resolve => setTimeout(resolve, ms));

/** The practice server behind a bad connection: requests and responses get lost, and access tokens expire early. */
const withBadConnection =
  (server: PracticeServer, connection: {isBad: boolean; troubles: Record<string, number>}): AnswerApi =>
  async (request, {outgoing}) => {
    const trouble = connection.isBad && Math.random() < 0.3 ? pick(TROUBLES) : undefined;
    if (trouble) connection.troubles[trouble] = (connection.troubles[trouble] ?? 0) + 1;
    if (connection.isBad && Math.random() < 0.02)
      for (const session of server.world.sessions) session.accessEndsAt = 0;
    if (trouble === 'request lost') {
      outgoing.destroy();
      return new Response();
    }
    if (trouble === 'answer lost') {
      const answer = await server.fetch(request);
      outgoing.destroy();
      return answer;
    }
    server.world.troubles = trouble ? [{kind: trouble, path: '/api', left: 1, seconds: 1}] : [];
    return server.fetch(request);
  };

/** Kills a page without warning, as a phone does when it is short of memory. */
async function kill(context: BrowserContext, page: Page) {
  const devTools = await context.newCDPSession(page);
  await Promise.race([devTools.send('Page.crash').catch(() => {}), pause(200)]);
  await page.close().catch(() => {});
}

async function open(context: BrowserContext, address: string, handedOver: Set<string>) {
  const page = await context.newPage();
  await page.exposeFunction('confirmed', (name: string) => void handedOver.add(name));
  await page.goto(address);
  await page.waitForFunction(() => 'phone' in globalThis);
  return page;
}

const credentialsOf = (server: PracticeServer, id: string): Credentials => {
  const {profile} = server.world.members.find(member => member.profile.id === id)!;
  return {id, phone: profile.phone!, pin: SAMPLE_PIN};
};

/**
 * Lets two members share a phone on which the app is killed again and again, on a connection that loses responses.
 * Returns true if the server then has each of their jobs once, from the right member and with the right parent.
 */
export async function soak(count: number): Promise<boolean> {
  const server = createServer();
  const connection = {isBad: true, troubles: {} as Record<string, number>};
  const members = (['amina', 'omondi'] as const).map(name => credentialsOf(server, sampleId(name)));
  const jobs = planJobs(
    count,
    members.map(({id}) => id),
  );
  const expected = count - refusedNames(jobs).size;
  const {address, close} = await servePhone('soak', withBadConnection(server, connection));
  const profile = await mkdtemp(join(tmpdir(), 'soak-'));
  const context = await chromium.launchPersistentContext(profile, {executablePath: testBrowser()});

  const handedOver = new Set<string>();
  let kills = 0;
  let memberChanges = 0;
  let member = members[0]!;
  const workOf = ({id}: Credentials) => jobs.filter(({owner, name}) => owner === id && !handedOver.has(name));
  let lastArrival = {kills: 0, arrived: 0};
  const isStuck = () => {
    const arrived = server.world.queuedJobs.length;
    if (arrived > lastArrival.arrived) lastArrival = {kills, arrived};
    return kills - lastArrival.kills > PAGES_WITHOUT_ARRIVAL;
  };
  const use = (page: Page, forMs: number) =>
    Promise.race([
      page.evaluate(([who, work]) => phone.use(who, work), [member, workOf(member)] as const).catch(() => {}),
      pause(forMs),
    ]);
  const changeMember = () => {
    member = members.find(other => other !== member)!;
    memberChanges += 1;
  };

  while ((handedOver.size < count || server.world.queuedJobs.length < expected * 0.8) && !isStuck()) {
    const page = await open(context, address, handedOver);
    await use(page, 200 + Math.random() * 2000);
    if (Math.random() < 0.3) {
      changeMember();
      await use(page, Math.random() * 1000);
    }
    await kill(context, page);
    kills += 1;
    if (kills % 10 === 0) {
      console.log(
        `${kills} kills, ${handedOver.size} jobs handed over, ${server.world.queuedJobs.length} arrived`,
      );
    }
    if (Math.random() < 0.3) changeMember();
  }

  connection.isBad = false;
  const page = await open(context, address, handedOver);
  for (member of members) {
    await use(page, 60_000);
    await page.evaluate(() => phone.sendNow());
  }
  const onPhone = await page.evaluate(() => phone.jobs());
  await context.close();
  await close();
  await rm(profile, {recursive: true, force: true});

  console.table({kills, 'changes of member': memberChanges, ...connection.troubles});
  return report(server.world.queuedJobs, jobs, onPhone);
}

/** Prints what arrived and what is wrong with it. Returns true if nothing is wrong. */
function report(arrived: QueuedJob[], jobs: SoakJob[], onPhone: ReturnType<Phone['jobs']>) {
  const refused = refusedNames(jobs);
  const arrivedJobs = new Map(arrived.map((job, index) => [job.name, {...job, index}]));
  const triesOf = (name?: string) => onPhone.find(({label}) => label === name)?.attempts ?? 0;
  const wrong = {
    lost: jobs.filter(({name}) => !refused.has(name) && !arrivedJobs.has(name)),
    'sent twice': arrived.filter(({name}, index) => arrivedJobs.get(name)!.index !== index),
    'refused but there': arrived.filter(({name}) => refused.has(name)),
    'under another name': jobs.filter(
      ({name, owner}) => (arrivedJobs.get(name)?.memberId ?? owner) !== owner,
    ),
    'without its files': jobs.filter(({name, files}) => {
      const sizes = arrivedJobs.get(name)?.files.map(({size}) => size) ?? files;
      return sizes.join() !== files.join();
    }),
    'apart from its parent, or before it': jobs.filter(({name, parent}) => {
      const job = arrivedJobs.get(name);
      const parentJob = parent && arrivedJobs.get(parent);
      return (
        job && (job.parentId !== (parentJob || undefined)?.id || (parentJob && parentJob.index > job.index))
      );
    }),
    'before an earlier one of its sequence': jobs.filter(({name, sequence}, index) => {
      const earlier = jobs.slice(0, index).filter(job => sequence && job.sequence === sequence);
      // After MAX_TRIES tries, the queue lets later jobs pass. Only jobs with fewer tries must have arrived first.
      const inOrder = earlier.filter(job => triesOf(job.name) + triesOf(job.parent) < MAX_TRIES);
      return inOrder.some(
        job => (arrivedJobs.get(job.name)?.index ?? -1) > (arrivedJobs.get(name)?.index ?? jobs.length),
      );
    }),
    'still waiting on the phone': onPhone.filter(({status, rejected}) => status !== 'received' && !rejected),
  };
  const counts = Object.fromEntries(Object.entries(wrong).map(([fault, found]) => [fault, found.length]));
  console.table({
    'handed to the app': jobs.length,
    'refused for good': refused.size,
    arrived: arrived.length,
    'with a parent': arrived.filter(({parentId}) => parentId).length,
    files: arrived.reduce((sum, {files}) => sum + files.length, 0),
    ...counts,
  });
  for (const [fault, found] of Object.entries(wrong)) {
    if (found.length) console.log(`${fault}:`, found.slice(0, 3));
  }
  return Object.values(counts).every(number => number === 0);
}
