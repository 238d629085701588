import {html} from 'hono/html';
import {asNumber, asText} from '../../src/core/readers';
import {badRequest, bodyOf, notFound, ok, Refusal} from '../core/answers';
import {kenyanTime, nowIn, SECOND} from '../core/clock';
import {button, choice} from '../core/page';
import type {EndpointFamily} from '../core/server';
import {type Member, memberById, organisationOf} from '../members';
import type {World} from '../world';
import type {Contribution, MonthlyGift} from './appeals';

/** In a demonstration, a gift counts as paid after this time. */
const DEMO_PAYMENT_MS = 6 * SECOND;

const maskPhone = (phone: string) => `07•• ••• ${phone.slice(-3)}`;
const appealOf = (world: World, id: string) => world.giving.appeals.find(appeal => appeal.id === id);
const modeFor = (world: World, member: Member) =>
  world.giving.modes[organisationOf(world, member)?.id ?? ''] ?? 'OFF';

const code = (length: number) =>
  Array.from(crypto.getRandomValues(new Uint8Array(length)), byte => (byte % 36).toString(36))
    .join('')
    .toUpperCase();

/** Settles a gift, as when M-Pesa reports its payment. */
function settle(world: World, gift: Contribution, status: Contribution['status'] = 'CONFIRMED') {
  if (gift.status !== 'PENDING') return;
  Object.assign(gift, {status, mpesaReceipt: code(10)});
  if (status !== 'CONFIRMED') return;
  gift.receiptNumber = `MBU-${String(world.giving.contributions.indexOf(gift) + 1).padStart(5, '0')}`;
  const appeal = appealOf(world, gift.appealId);
  if (appeal && !gift.isDemo) {
    appeal.raisedKes += gift.amountKes;
    appeal.donors += 1;
  }
  if (gift.monthlyOn === null) return;
  const {memberId, appealId, amountKes, phone, monthlyOn: dayOfMonth} = gift;
  const id = crypto.randomUUID();
  world.giving.monthly.push({id, memberId, appealId, amountKes, phone, dayOfMonth, status: 'ACTIVE'});
}

function contributionsOf(world: World, member: Member) {
  const ownGifts = world.giving.contributions.filter(({memberId}) => memberId === member.profile.id);
  for (const gift of ownGifts)
    if (gift.isDemo && nowIn(world) - gift.at > DEMO_PAYMENT_MS) settle(world, gift);
  return ownGifts;
}

/** Returns noon in Kenya on the gift's next day, which is never today. */
function nextRun(world: World, {dayOfMonth}: MonthlyGift) {
  const next = kenyanTime(nowIn(world));
  if (next.getUTCDate() >= dayOfMonth) next.setUTCMonth(next.getUTCMonth() + 1, 1);
  next.setUTCDate(dayOfMonth);
  return new Date(next.setUTCHours(9, 0, 0, 0)).toISOString();
}

const monthlyGiftView = (world: World, gift: MonthlyGift) => ({
  id: gift.id,
  appealId: gift.appealId,
  appealTitle: appealOf(world, gift.appealId)?.title,
  donorPhoneMasked: maskPhone(gift.phone),
  amountKes: gift.amountKes,
  dayOfMonth: gift.dayOfMonth,
  status: gift.status,
  nextRunAt: gift.status === 'ACTIVE' ? nextRun(world, gift) : null,
});

/** Reads and checks what a member wants to give. */
function readGift(world: World, member: Member, body: Record<string, unknown>) {
  const appeal = appealOf(world, asText(body.appealId));
  const isOurs = appeal?.organizationId === organisationOf(world, member)?.id;
  if (!appeal || !isOurs || appeal.status !== 'OPEN') throw notFound('This appeal is not open.');
  const [amountKes, phone, day] = [asNumber(body.amountKes), asText(body.phone), asNumber(body.dayOfMonth)];
  if (!amountKes || !Number.isInteger(amountKes) || amountKes < 10 || amountKes > 250_000) {
    throw badRequest('The amount must be between KES 10 and KES 250,000.');
  }
  if (!/^254[17]\d{8}$/.test(phone)) throw badRequest('This is no M-Pesa number.');
  if (body.monthly === true && !(day && day >= 1 && day <= 28)) {
    throw badRequest('A monthly gift needs a day from 1 to 28.');
  }
  return {appealId: appeal.id, amountKes, phone, monthlyOn: body.monthly === true ? day : null};
}

/** Appeals, gifts by M-Pesa, and the phone on which the payment prompts come. */
export const giving: EndpointFamily = ({api, page}, world) => {
  api.get('/fundraising/me/appeals', context => {
    const {member} = context.var;
    const organisation = organisationOf(world, member);
    if (!organisation) throw notFound('You belong to no organisation.');
    const {id, name, logoUrl, brand} = organisation;
    const appeals = world.giving.appeals.filter(({organizationId}) => organizationId === id);
    return ok(context, {org: {name, logoUrl, brand}, mode: modeFor(world, member), appeals});
  });

  api.post('/fundraising/me/give', async context => {
    const {member} = context.var;
    const mode = modeFor(world, member);
    if (mode === 'OFF') throw new Refusal(409, 'giving_closed', 'Giving is closed.');
    if (!context.req.header('Idempotency-Key')) throw badRequest('A gift needs an Idempotency-Key.');
    const requested = readGift(world, member, await bodyOf(context));
    const refuses = world.giving.mpesa === 'refuses';
    const gift: Contribution = {
      ...requested,
      id: crypto.randomUUID(),
      memberId: member.profile.id,
      status: refuses ? 'FAILED' : 'PENDING',
      failureReason: refuses ? 'M-Pesa cannot reach this number.' : null,
      at: nowIn(world),
      receiptNumber: null,
      mpesaReceipt: null,
      isDemo: mode === 'DEMO',
    };
    world.giving.contributions.push(gift);
    return ok(context, {
      contributionId: gift.id,
      mode,
      status: gift.status,
      message: gift.failureReason ?? 'Prompt sent.',
    });
  });

  api.get('/fundraising/me/contributions/:id', context => {
    const gift = contributionsOf(world, context.var.member).find(({id}) => id === context.req.param('id'));
    if (!gift) throw notFound('There is no such gift.');
    return ok(context, {...gift, appealTitle: appealOf(world, gift.appealId)?.title});
  });

  api.get('/fundraising/me/gifts', context => {
    const {member} = context.var;
    if (!organisationOf(world, member)) throw notFound('You belong to no organisation.');
    const ownGifts = contributionsOf(world, member);
    const counted = ownGifts.filter(({status, isDemo}) => status === 'CONFIRMED' && !isDemo);
    return ok(context, {
      yearKes: counted.reduce((sum, {amountKes}) => sum + amountKes, 0),
      count: counted.length,
      items: ownGifts.toReversed().map(gift => ({
        id: gift.id,
        appealTitle: appealOf(world, gift.appealId)?.title,
        amountKes: gift.amountKes,
        status: gift.status,
        receiptNumber: gift.receiptNumber,
        receivedAt: new Date(gift.at).toISOString(),
        receiptUrl: gift.receiptNumber && new URL(`/practice/receipts/${gift.id}`, context.req.url).href,
      })),
      recurring: world.giving.monthly
        .filter(({memberId}) => memberId === member.profile.id)
        .map(gift => monthlyGiftView(world, gift)),
    });
  });

  api.post('/fundraising/me/recurring/:id/cancel', context => {
    const gift = world.giving.monthly.find(
      ({id, memberId}) => id === context.req.param('id') && memberId === context.var.member.profile.id,
    );
    if (!gift) throw notFound('There is no such monthly gift.');
    gift.status = 'CANCELLED';
    return ok(context, monthlyGiftView(world, gift));
  });

  const giftWith = (id: string | undefined) => world.giving.contributions.find(gift => gift.id === id);
  page.action('pay-gift', ({id, as}) => {
    const gift = giftWith(id);
    if (gift) settle(world, gift, as as Contribution['status']);
  });
  page.action('refuse-gift', ({id, status, reason = ''}) => {
    const gift = giftWith(id);
    if (gift?.status === 'PENDING') Object.assign(gift, {status, failureReason: reason || null});
  });
  page.action('giving-mode', ({id = '', choice: mode}) => {
    world.giving.modes[id] = mode as World['giving']['modes'][string];
  });
  page.action('mpesa', ({choice: mpesa}) => {
    world.giving.mpesa = mpesa as World['giving']['mpesa'];
  });

  page.subpage('/receipts/:id', 'Receipt', context => {
    const gift = giftWith(context.req.param('id'));
    return gift?.receiptNumber
      ? html`<p>${gift.receiptNumber}: KES ${gift.amountKes} for ${appealOf(world, gift.appealId)?.title}</p>`
      : html`<p>There is no such receipt.</p>`;
  });

  page.section('Gifts and M-Pesa', () => {
    const prompts = world.giving.contributions.filter(({status, isDemo}) => status === 'PENDING' && !isDemo);
    return html`
      ${Object.entries(world.giving.modes).map(([id, mode]) =>
        choice(
          `${world.organisations.find(organisation => organisation.id === id)?.name} takes gifts`,
          'giving-mode',
          {LIVE: 'by M-Pesa', DEMO: 'as a demonstration', OFF: 'not at all'},
          mode,
          {id},
        ),
      )}
      ${choice('M-Pesa', 'mpesa', {works: 'sends prompts', refuses: 'refuses them'}, world.giving.mpesa)}
      ${prompts.length === 0 && html`<p>No payment prompt is on a member’s phone.</p>`}
      <ul>
        ${prompts.map(
          ({id, memberId, amountKes, phone}) => html`<li class="row">
            Prompt on ${phone}: ${memberById(world, memberId)?.profile.fullName} gives KES ${amountKes}
            ${button('Enter the PIN', 'pay-gift', {id, as: 'CONFIRMED'})}
            ${button('Pay, and the party holds it', 'pay-gift', {id, as: 'QUARANTINED'})}
            ${button('Pay, and it is returned', 'pay-gift', {id, as: 'REFUND_DUE'})}
            ${button('Cancel', 'refuse-gift', {id, status: 'CANCELLED', reason: 'You cancelled the prompt.'})}
            ${button('Too little money', 'refuse-gift', {id, status: 'FAILED', reason: 'Your M-Pesa balance is too low.'})}
          </li>`,
        )}
      </ul>`;
  });
};
