import {useNavigation} from '@react-navigation/native';
import {useEffect, useState} from 'react';
import {ActivityIndicator, StyleSheet, View} from 'react-native';
import {ApiError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {ADMIN_BASE_URL} from '../../core/build/config';
import {useInFront} from '../../core/navigation/useInFront';
import {useParams} from '../../core/navigation/useParams';
import {LoadFailure} from '../../core/requests/LoadFailure';
import {useRemote} from '../../core/requests/useRemote';
import {useAuthStore} from '../../core/session/session';
import {type Translate, useT} from '../../i18n';
import {allowFramesOnlyFrom, WebFrame} from '../../platform/WebFrame';
import {color, IconButton, Pill, Screen, space, TopBar, Txt} from '../../ui';
import {checkPage, pageAddress, readPageRequest} from './page';
import '../texts/commandCentre';
import '../texts/elections';

/** An election's command centre, a page of the organisation's admin site. */
export function CommandCenterScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const {electionId, title = t('elections.election')} = useParams('CommandCenter');
  // The address keeps its first token. A renewed one is sent by message, so that the page needn't reload.
  const [address] = useState(() =>
    pageAddress(ADMIN_BASE_URL, electionId, useAuthStore.getState().accessToken),
  );
  const {
    data: checked,
    error,
    loading,
    reload,
  } = useRemote(async () => {
    await checkPage(address);
    // A new object for each check: the frame then reloads, and the page counts as loading until it is shown.
    return {at: Date.now()};
  });
  const [shown, setShown] = useState<unknown>(null);
  useEffect(() => {
    allowFramesOnlyFrom(ADMIN_BASE_URL);
    void reload();
  }, [reload]);

  const answerPage = async (message: unknown, answer: (message: object) => void) => {
    const request = readPageRequest(message);
    if (request === 'close' && inFront()) navigation.goBack();
    if (request !== 'token') return;
    const token = await apiClient.renewAccessToken().catch(() => null);
    answer({action: 'token', token});
  };

  return (
    <Screen
      tone="ink"
      scroll={false}
      padded={false}
      contentContainerStyle={styles.page}
      header={
        <TopBar
          variant="stack"
          title={t('elections.cc.title')}
          subtitle={t('elections.cc.readOnly', {title})}
          onBack={navigation.goBack}
          right={
            <>
              <Pill tone="signal" dot label={t('elections.cc.live')} style={styles.live} />
              <IconButton
                icon="refresh"
                accessibilityLabel={t('elections.cc.refresh')}
                onPress={() => void reload()}
              />
            </>
          }
          style={styles.header}
        />
      }
    >
      {error !== null ? (
        <LoadFailure
          error={error}
          onInk
          title={t('elections.cc.loadFailed')}
          body={failureText(error, t)}
          onRetry={reload}
          style={styles.failure}
        />
      ) : (
        <>
          {checked && !loading && (
            <WebFrame
              key={checked.at}
              address={address}
              title={t('elections.cc.title')}
              onLoad={() => setShown(checked)}
              onMessage={answerPage}
            />
          )}
          {(loading || shown !== checked) && <Loading />}
        </>
      )}
    </Screen>
  );
}

const failureText = (error: unknown, t: Translate) =>
  error instanceof ApiError && error.status
    ? t('elections.cc.serverError', {code: error.status})
    : t('elections.cc.pageFailed');

function Loading() {
  const {t} = useT();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={t('elections.cc.loadingA11y')}
      style={styles.loading}
    >
      <ActivityIndicator size="large" color={color.mint} />
      <Txt variant="bodyS" color={color.mint}>
        {t('elections.cc.loading')}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  header: {borderBottomWidth: 1, borderBottomColor: color.onInkLine},
  live: {alignSelf: 'center'},
  page: {paddingTop: 0, paddingBottom: 0, gap: 0},
  failure: {margin: space.gutter},
  loading: {
    position: 'absolute',
    inset: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.m,
    backgroundColor: color.ink,
  },
});
