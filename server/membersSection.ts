import {html} from 'hono/html';
import {nowIn} from './core/clock';
import {button} from './core/page';
import type {EndpointFamily} from './core/server';
import {endSessions} from './core/sessions';
import {type Member, memberById} from './members';
import {aboutSample} from './sample/people';

const STATES = {ACTIVE: '', AWAITING_APPROVAL: 'waits to be let in', SUSPENDED: 'suspended'};

/** The organisation's members, with buttons to let each one in, suspend her or sign her out. */
export const membersSection: EndpointFamily = ({page}, world) => {
  const onMember = (action: string, run: (member: Member) => void) =>
    page.action(action, ({id}) => {
      const member = memberById(world, id);
      if (member) run(member);
    });

  onMember('let-in', member => {
    member.state = 'ACTIVE';
  });
  onMember('suspend', member => {
    member.state = 'SUSPENDED';
    endSessions(world, ({memberId}) => memberId === member.profile.id);
  });
  onMember('end-sessions', ({profile}) => endSessions(world, ({memberId}) => memberId === profile.id));
  onMember('expire-token', ({profile}) => {
    for (const session of world.sessions) {
      if (session.memberId === profile.id) session.accessEndsAt = nowIn(world);
    }
  });

  const listItem = (member: Member) => {
    const {id, fullName, phone, email, role, kycStatus} = member.profile;
    const state = member.deletedAt ? 'deleted' : STATES[member.state];
    const signedIn = world.sessions.some(({memberId}) => memberId === id);
    return html`<li>
      <strong>${fullName}</strong> ${state && html`<code>${state}</code>`}<br>
      ${phone} ${member.pin ? html`PIN <code>${member.pin}</code>` : 'no PIN'}<br>
      ${email ? html`${email} <code>${member.password}</code>` : 'no e-mail'}<br>
      <small>${aboutSample[id] ?? 'Registered here'} · ${role} · identity ${kycStatus ?? 'not sent'}</small>
      <details>
        <summary>${signedIn ? 'Signed in · do something' : 'Do something'}</summary>
        <span class="row">
          ${member.state === 'ACTIVE' ? button('Suspend', 'suspend', {id}) : button('Let in', 'let-in', {id})}
          ${signedIn && button('End sign-in', 'end-sessions', {id})}
          ${signedIn && button('Let access token expire', 'expire-token', {id})}
        </span>
      </details>
    </li>`;
  };

  page.section('Members', () => html`<ul class="grid">${world.members.map(listItem)}</ul>`);
};
