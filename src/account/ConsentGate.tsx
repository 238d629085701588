import {useEffect, useState} from 'react';
import {Modal, View} from 'react-native';
import {messageOf} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {useRequest} from '../core/requests/useRequest';
import {orgNameOf} from '../core/session/organisationName';
import {useAuthStore} from '../core/session/session';
import {useT} from '../i18n';
import {useMoveGuard} from '../platform/letPressesThrough';
import {ActionButton, Button, ErrorNote, Screen, TabBarHiddenContext, TopBar, Txt, WhiteFooter} from '../ui';
import {ConsentPurposes} from './consent/ConsentPurposes';
import {consentComplete, consentPurposesOf, consentVersionFor, needsConsent} from './consent/consent';
import './texts/consent';

/**
 * Covers the whole app if the member's consent is missing or out of date. Asks the server once at each sign-in and each
 * start of the app.
 */
export function ConsentGate() {
  const {t} = useT();
  const userId = useAuthStore(session => session.user?.id);
  const [dueConsent, setDueConsent] = useState<{version: string} | null>(null);

  useEffect(() => {
    let isCurrent = true;
    if (userId) {
      apiClient.getMyConsent().then(
        (answer: unknown) => {
          if (isCurrent && needsConsent(answer)) setDueConsent({version: consentVersionFor(answer)});
        },
        // A failed request must not keep the member from the app. The next start asks again.
        () => {},
      );
    }
    return () => {
      isCurrent = false;
      setDueConsent(null);
    };
  }, [userId]);

  const close = () => setDueConsent(null);
  return (
    <Modal
      visible={dueConsent !== null}
      animationType="slide"
      onRequestClose={close}
      accessibilityLabel={t('auth.consent.title')}
    >
      {dueConsent && <ConsentSheet version={dueConsent.version} onClose={close} />}
    </Modal>
  );
}

function ConsentSheet({version, onClose}: {version: string; onClose: () => void}) {
  const {t} = useT();
  const organisation = useAuthStore(session => orgNameOf(session.user));
  const [ticked, setTicked] = useState<string[]>([]);
  const {busy, failure, send} = useRequest();
  const isComplete = consentComplete(ticked);
  const agree = () => send(() => apiClient.acceptConsent(version, consentPurposesOf(ticked)), onClose);
  // This page opens by itself, maybe where the member is about to tap something else. That tap mustn't tick a purpose, nor
  // close the page before she has seen it.
  const page = useMoveGuard({whenNew: true});

  return (
    // Tells `Screen` that there is no tab bar below: this page covers it.
    <TabBarHiddenContext value={true}>
      <View ref={page} style={{flex: 1}}>
        <Screen
          header={
            <TopBar
              variant="stack"
              title={t('auth.consent.title')}
              subtitle={organisation ?? undefined}
              onBack={onClose}
              backLabel={t('auth.consent.notNow')}
            />
          }
          footer={
            <WhiteFooter>
              <ActionButton
                title={t('auth.consent.agree')}
                variant="green"
                icon="check"
                disabled={!isComplete}
                loading={busy}
                onPress={agree}
                accessibilityLabel={t(isComplete ? 'auth.consent.agree' : 'auth.consent.agreeNotReady')}
              />
              <Button title={t('auth.consent.notNow')} variant="text" disabled={busy} onPress={onClose} />
            </WhiteFooter>
          }
        >
          <Txt accessibilityRole="header" variant="h1">
            {t('auth.consent.gateTitle')}
          </Txt>
          <Txt variant="bodyL">{t('auth.consent.gateLede')}</Txt>
          <ConsentPurposes ticked={ticked} onChange={setTicked} />
          {failure != null && <ErrorNote>{messageOf(failure, t('auth.consent.saveFailed'))}</ErrorNote>}
        </Screen>
      </View>
    </TabBarHiddenContext>
  );
}
