import {html} from 'hono/html';
import {asText} from '../src/core/readers';
import {bodyOf, ok, Refusal} from './core/answers';
import {MINUTE, nowIn} from './core/clock';
import type {EndpointFamily} from './core/server';
import {endSessions} from './core/sessions';
import {memberByEmail, memberById} from './members';
import {sendEmail} from './messages';
import {checkNotBlocked, noteFailure} from './signIn';

/** A link in an e-mail that lets a member choose a new password, once. */
export interface PasswordLink {
  token: string;
  memberId: string;
  endsAt: number;
}

const MIN_PASSWORD_LENGTH = 8;

/** Changing the password, in the app or by a link from an e-mail. */
export const passwords: EndpointFamily = ({api, page}, world) => {
  api.post('/auth/change-password', async context => {
    const {member} = context.var;
    const {currentPassword, newPassword} = await bodyOf(context);
    const counter = `password:${member.profile.id}`;
    checkNotBlocked(world, counter);
    if (member.password === null || currentPassword !== member.password) {
      noteFailure(world, counter);
      // After a 401, the app would renew its tokens and send the same wrong password again.
      throw new Refusal(400, 'wrong_credentials', 'Your current password is not right.');
    }
    if (asText(newPassword).length < MIN_PASSWORD_LENGTH) {
      throw new Refusal(400, 'password_refused', 'Your new password needs at least 8 characters.');
    }
    if (newPassword === currentPassword) {
      throw new Refusal(400, 'password_refused', 'Choose a password that you have not used before.');
    }
    member.password = asText(newPassword);
    sendEmail(world, member.profile.email ?? '', 'Your Quillmere password was changed.');
    return ok(context, {});
  });

  api.post('/auth/forgot-password', async context => {
    const member = memberByEmail(world, (await bodyOf(context)).email);
    if (member?.password) {
      const token = crypto.randomUUID();
      world.passwordLinks.push({token, memberId: member.profile.id, endsAt: nowIn(world) + 30 * MINUTE});
      sendEmail(
        world,
        member.profile.email ?? '',
        'You asked for a new Quillmere password. Choose it here.',
        `/practice/new-password/${token}`,
      );
    }
    // The same response for everybody, so that it tells nobody who is a member.
    return ok(context, {});
  });

  const linkOf = (token: string) =>
    world.passwordLinks.find(link => link.token === token && link.endsAt > nowIn(world));

  page.subpage('/new-password/:token', 'Choose a new password', context =>
    linkOf(context.req.param('token') ?? '')
      ? html`<form method="post">
          <label>New password, at least ${MIN_PASSWORD_LENGTH} characters
            <input name="password" type="password" minlength="${MIN_PASSWORD_LENGTH}" required autocomplete="new-password">
          </label>
          <button>Save</button>
        </form>`
      : html`<p>This link was used or has expired. Ask for a new one in the app.</p>`,
  );
  page.routes.post('/new-password/:token', async context => {
    const link = linkOf(context.req.param('token'));
    const member = memberById(world, link?.memberId);
    const password = asText((await context.req.parseBody()).password);
    if (!member || password.length < MIN_PASSWORD_LENGTH) return context.redirect(context.req.url, 303);
    member.password = password;
    world.passwordLinks = world.passwordLinks.filter(other => other !== link);
    endSessions(world, ({memberId}) => memberId === member.profile.id);
    return context.text('Your password is changed. Sign in with it in the app.');
  });
};
