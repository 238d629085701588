import {useState} from 'react';
import {type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {updateNow} from '../../platform/InstalledVersion';
import {ActionButton, color, ErrorLine, font, IconBadge, ProgressBar, radius, space, Txt} from '../../ui';
import {WEB_ADDRESS} from '../build/config';
import {appUpdatesItself} from '../build/distribution';
import {useInFront} from '../navigation/useInFront';
import {openDownload} from './checkForUpdate';
import {formatSize, parseReleaseNotes, type UpdateInfo} from './updateInfo';
import {selectOutstandingUpdate, useUpdateStore} from './useUpdateStore';

interface UpdateBannerProps {
  /** By default the outstanding update. */
  update?: UpdateInfo | null;
  onDismiss?: () => void;
  maxNotes?: number;
  style?: StyleProp<ViewStyle>;
}

/** Offers a newer version, and installs it. A required one can't be dismissed. */
export function UpdateBanner({update: given, onDismiss, maxNotes = 4, style}: UpdateBannerProps) {
  const outstanding = useUpdateStore(selectOutstandingUpdate);
  const dismissCurrent = useUpdateStore(state => state.dismissCurrent);
  const {t} = useT();
  const update = given === undefined ? outstanding : given;
  const {install, percent, problem} = useInstalling(update);
  if (!update?.updateAvailable) return null;

  const {updateRequired, downloadUrl} = update;
  const isBusy = percent !== null;
  return (
    <View style={[styles.card, updateRequired && styles.required, style]}>
      <BannerHead update={update} />
      <ReleaseNotes update={update} max={maxNotes} />
      {isBusy && appUpdatesItself() && (
        <View style={{gap: space.s}}>
          <Txt variant="bodyS">{t('nav.update.loading', {percent})}</Txt>
          <ProgressBar value={percent / 100} accessibilityLabel={t('nav.update.loadingA11y')} />
        </View>
      )}
      {problem && <ErrorLine text={t(problem, {address: WEB_ADDRESS})} />}
      <View style={styles.buttons}>
        <ActionButton
          title={t('nav.update.now')}
          variant="green"
          leadingIcon="download"
          height={52}
          loading={isBusy}
          disabled={isBusy || !(appUpdatesItself() || downloadUrl)}
          onPress={install}
          style={styles.updateNow}
        />
        {!updateRequired && (
          <ActionButton
            title={t('common.later')}
            variant="line"
            height={52}
            onPress={onDismiss ?? dismissCurrent}
            style={styles.later}
          />
        )}
      </View>
    </View>
  );
}

const PROBLEMS = {
  none: 'nav.update.notYet',
  failed: 'nav.update.notLoaded',
  waits: null,
} as const;

/**
 * Loads the newest version and restarts the app with it. A build from the app store opens the update's address instead.
 */
function useInstalling(update: UpdateInfo | null) {
  const [percent, setPercent] = useState<number | null>(null);
  const [problem, setProblem] = useState<(typeof PROBLEMS)[keyof typeof PROBLEMS] | 'nav.update.openFailed'>(
    null,
  );
  const mayStart = useInFront();
  const install = async () => {
    setPercent(0);
    setProblem(null);
    if (appUpdatesItself()) {
      const noUpdate = await updateNow({onProgress: setPercent, mayStart});
      setProblem(PROBLEMS[noUpdate]);
      // The organisation may have withdrawn the release. Then this version may vote again.
      if (noUpdate === 'none') void useUpdateStore.getState().check();
    } else if (!(await openDownload(update?.downloadUrl ?? null))) setProblem('nav.update.openFailed');
    setPercent(null);
  };
  return {install, percent, problem};
}

function BannerHead({update}: {update: UpdateInfo}) {
  const {t} = useT();
  const {updateRequired, latestVersionName, latestVersionCode} = update;
  const size = formatSize(update.sizeBytes);
  const version =
    latestVersionName ?? (latestVersionCode ? t('nav.update.build', {code: latestVersionCode}) : null);
  const title = version
    ? t(updateRequired ? 'nav.update.required' : 'nav.update.available', {version})
    : t('nav.update.newVersion');
  return (
    <View style={styles.head}>
      <IconBadge icon={updateRequired ? 'alert' : 'download'} tone={updateRequired ? 'coral' : 'green'} />
      <View style={{flex: 1, gap: 2}}>
        <Txt variant="rowTitle" accessibilityRole="header">
          {title}
        </Txt>
        <Txt variant="rowSub" color={color.slate}>
          {updateRequired
            ? t('nav.update.requiredBody')
            : size
              ? t('nav.update.changesSize', {size})
              : t('nav.update.changes')}
        </Txt>
      </View>
    </View>
  );
}

function ReleaseNotes({update, max}: {update: UpdateInfo; max: number}) {
  const {tPlural} = useT();
  const notes = parseReleaseNotes(update.releaseNotes);
  if (!notes.length || !max) return null;
  const hiddenCount = notes.length - max;
  return (
    <View style={styles.notes}>
      {notes.slice(0, max).map(({tag, text}) => (
        <View key={`${tag} ${text}`} style={styles.note}>
          <View style={[styles.dot, update.updateRequired && {backgroundColor: color.signal}]} />
          <Txt variant="bodyS" color={color.ink2} style={{flex: 1}}>
            {tag && <Txt variant="bodyS" style={{fontFamily: font.bold}}>{`${tag} · `}</Txt>}
            {text}
          </Txt>
        </View>
      ))}
      {hiddenCount > 0 && (
        <Txt variant="small" color={color.slate}>
          {tPlural('nav.update.more', hiddenCount)}
        </Txt>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    padding: space.l,
    gap: space.m,
    backgroundColor: color.white,
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.cardLine,
  },
  required: {borderWidth: 2, borderColor: color.signal},
  head: {flexDirection: 'row', gap: space.m, alignItems: 'center'},
  notes: {borderTopWidth: 1, borderTopColor: color.divider, paddingTop: space.m, gap: space.s},
  note: {flexDirection: 'row', gap: space.s},
  dot: {width: 6, height: 6, borderRadius: 3, marginTop: 7, backgroundColor: color.brand},
  // If the two buttons don't fit side by side, each takes the whole width.
  buttons: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  updateNow: {flexGrow: 1000, paddingHorizontal: space.m},
  later: {flexGrow: 1, minWidth: 104},
});
