import {openInTab} from '../core/navigation/openInTab';
import type {PushData} from '../core/push/push';
import {refreshFocusedScreen} from '../core/requests/useRefreshOnFocus';
import {eventsPushTarget} from '../events/entryPoints/eventsPushTarget';
import {useAgentStore} from '../field/agents/agentStore';
import {agentPushTarget} from '../field/agents/workflow';
import {chatPushTarget} from '../messaging/alerts/chatPushTarget';

/** Opens the page of whichever feature the notification is about. */
export function openPushPage(navigation: Parameters<typeof openInTab>[0], push: PushData) {
  const agentTarget = agentPushTarget(push);
  if (agentTarget) void useAgentStore.getState().load();
  const target = agentTarget ?? chatPushTarget(push) ?? eventsPushTarget(push);
  if (!target) return;
  openInTab(navigation, 'Home', target.screen, target.params as never);
  // If the page was open already, it must be reloaded.
  setTimeout(refreshFocusedScreen);
}
