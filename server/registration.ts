import {html} from 'hono/html';
import {asList, asText} from '../src/core/readers';
import {checkCode, sendCode} from './codes';
import {REQUIRED_PURPOSES} from './consent';
import {badRequest, bodyOf, notFound, ok, Refusal} from './core/answers';
import {isoNow, kenyanTime, MINUTE, nowIn} from './core/clock';
import {button} from './core/page';
import type {EndpointFamily} from './core/server';
import {claimFile, isUnclaimedFile, storeFile} from './files';
import {type Member, memberByEmail, memberByPhone, membershipIn} from './members';
import {checkNewPin} from './pins';

/** Proves that the person who registers has received a code on this phone. */
export interface ConfirmedPhone {
  token: string;
  phone: string;
  endsAt: number;
}

const ADULT_AGE = 18;
const MIN_PASSWORD_LENGTH = 8;
/** Fields that go into the new member's profile unchanged. */
const PROFILE_FIELDS = [
  'fullName',
  'dateOfBirth',
  'gender',
  'nationality',
  'documentType',
  'nationalId',
  'serialNumber',
  'dateOfExpiry',
  'location',
  'subLocation',
  'county',
  'subCounty',
  'constituency',
  'ward',
  'mrzVerified',
  'scanAgreement',
];

const checkPhone = (phone: unknown) => {
  if (!/^\+\d{7,15}$/.test(asText(phone))) throw badRequest('This is not a phone number.');
  return asText(phone);
};

const alreadyRegistered = (code: string, what: string) =>
  new Refusal(409, code, `This ${what} already has an account. Sign in instead.`);

/** Registration of new members. */
export const registration: EndpointFamily = ({api, page}, world) => {
  api.get('/auth/registration-config', context =>
    ok(context, {phoneRequired: world.settings.phoneRequired, devMode: false}),
  );

  api.post('/auth/send-otp', async context => {
    const {phone, language} = await bodyOf(context);
    sendCode(world, 'registration', checkPhone(phone), {language});
    return ok(context, {success: true});
  });

  api.post('/auth/verify-otp', async context => {
    const {phone, code} = await bodyOf(context);
    checkCode(world, 'registration', phone, code);
    const token = crypto.randomUUID();
    world.confirmedPhones.push({token, phone: asText(phone), endsAt: nowIn(world) + 30 * MINUTE});
    return ok(context, {verified: true, token});
  });

  api.post('/public/upload-registration-document', async context => {
    const file = (await context.req.formData()).get('file');
    return ok(context, {url: await storeFile(world, file, ['image/jpeg'])});
  });

  const isAdult = (dateOfBirth: string) => {
    const birthday = new Date(dateOfBirth);
    birthday.setUTCFullYear(birthday.getUTCFullYear() + ADULT_AGE);
    return birthday <= kenyanTime(nowIn(world));
  };

  function checkPhoneConfirmed(phone: string, token: unknown) {
    const confirmed = world.confirmedPhones.find(known => known.token === token);
    if (confirmed?.phone !== phone || confirmed.endsAt < nowIn(world)) {
      throw badRequest('Your phone number is not confirmed any more. Confirm it again in step 5.');
    }
  }

  api.post('/auth/register-member', async context => {
    const body = await bodyOf(context);
    const organisation = world.organisations.find(({id}) => id === body.organizationId);
    if (!organisation || organisation.status === 'SUSPENDED')
      throw notFound('This organisation takes no members now.');
    const phone = checkPhone(body.phone);
    const email = asText(body.email) || undefined;
    const dateOfBirth = asText(body.dateOfBirth);
    if (!asText(body.fullName) || !asText(body.nationalId) || Number.isNaN(Date.parse(dateOfBirth))) {
      throw badRequest('Your card has not been read. Rescan your ID card in step 2.');
    }
    // From here on, error messages mustn't name a field of the request. If a 400 names one, the app assumes an older
    // server that doesn't know the field, and registers again without it.
    if (!isAdult(dateOfBirth)) throw new Refusal(400, 'too_young', 'You must be 18 or older to join.');
    const purposes = asList(body.consentPurposes).map(asText);
    if (!REQUIRED_PURPOSES.every(purpose => purposes.includes(purpose))) {
      throw badRequest('Go back to step 4 and tick the three that are needed.');
    }
    const cardPhotos = [body.documentFrontUrl, body.documentBackUrl].map(asText);
    if (memberByPhone(world, phone)) throw alreadyRegistered('phone_taken', 'phone number');
    if (email && memberByEmail(world, email)) throw alreadyRegistered('email_taken', 'email address');
    if (world.members.some(({profile}) => profile.nationalId === body.nationalId)) {
      throw alreadyRegistered('national_id_taken', 'ID number');
    }
    // Check the photos only after looking for an existing account. If the response to a first try was lost, the photos
    // belong to the new account already, and the member must read that she has one.
    if (!cardPhotos.every(url => isUnclaimedFile(world, url))) {
      throw badRequest('The photos of your card are missing.');
    }

    const password = asText(body.password) || null;
    const pin = password ? null : checkNewPin(body.pin, null);
    if (password && (!email || password.length < MIN_PASSWORD_LENGTH)) {
      throw badRequest('An email address and a password of at least 8 characters are needed.');
    }
    if (pin || world.settings.phoneRequired) checkPhoneConfirmed(phone, body.phoneVerificationToken);

    const id = crypto.randomUUID();
    const [documentFrontUrl, documentBackUrl] = cardPhotos.map(url => claimFile(world, url, id));
    const number = world.members.length + 1;
    const member: Member = {
      pin,
      password,
      state: organisation.approvesMembers ? 'AWAITING_APPROVAL' : 'ACTIVE',
      deletedAt: null,
      profile: {
        id,
        ...membershipIn(organisation),
        ...Object.fromEntries(PROFILE_FIELDS.map(field => [field, body[field]])),
        documentFrontUrl,
        documentBackUrl,
        phone,
        email,
        verificationLevel: 'NONE',
        memberNumber: `MA-2026-${String(number).padStart(5, '0')}`,
        joinedOrgAt: isoNow(world),
        createdAt: isoNow(world),
      },
    };
    world.members.push(member);
    world.consents.byMember[member.profile.id] = {
      version: asText(body.consentVersion),
      purposes,
      acceptedAt: isoNow(world),
    };
    return ok(context, {id: member.profile.id, needsApproval: member.state === 'AWAITING_APPROVAL'});
  });

  page.action('phone-required', () => {
    world.settings.phoneRequired = !world.settings.phoneRequired;
  });
  page.section(
    'Registration',
    () => html`<p>
        Korongo Democratic Movement lets new members in one by one: they wait under “Members”. Whoever
        registers with a password ${world.settings.phoneRequired ? 'must' : 'need not'} confirm the phone number.
      </p>
      ${button(world.settings.phoneRequired ? 'Ask for no code' : 'Ask for a code', 'phone-required')}`,
  );
};
