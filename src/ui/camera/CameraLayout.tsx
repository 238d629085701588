import type {ReactNode} from 'react';
import {StatusBar, StyleSheet, useWindowDimensions, View, type ViewStyle} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {useIsEnlarged} from '../enlarged';
import {Guilloche} from '../Guilloche';
import {readableWidth} from '../readableWidth';
import {color, size} from '../theme';
import {usePageFocus} from '../usePageFocus';
import {useShortWideWindow} from '../useShortWindow';
import {CameraTopBar, type CameraTopBarProps} from './CameraTopBar';

interface CameraLayoutProps extends Omit<CameraTopBarProps, 'background'> {
  /** The preview and what lies over it. */
  children?: ReactNode;
  /** The content of the panel with the controls. Without it, there is no panel. */
  bottom?: ReactNode;
  /** The panel's height, without the safe area below it. Ignored if the panel is beside the picture. */
  bottomHeight?: number;
  /**
   * True for photos of something tall, such as a sheet of paper. A tablet in landscape then has the panel beside the
   * picture too, as phones always do.
   */
  tallSubject?: boolean;
  /** The colour behind the preview. The bar and the panel are always black. */
  background?: string;
  /** If a screen shows several pages in turn, the current one's name. Each new page's heading gets the focus. */
  page?: string;
  testID?: string;
}

/** On an enlarged page, the panel takes at most this fraction of the window's height. */
const MAX_ENLARGED_PANEL = 0.4;

/** The dark frame of every camera screen: a top bar, the picture and a panel with the controls. */
export function CameraLayout({
  children,
  bottom,
  bottomHeight = size.cameraPanel,
  tallSubject = false,
  background = color.camera,
  page,
  testID,
  ...bar
}: CameraLayoutProps) {
  const main = usePageFocus(page);
  const insets = useSafeAreaInsets();
  const {height} = useWindowDimensions();
  const isEnlarged = useIsEnlarged();
  // On a phone in landscape, a panel below the picture would leave no space for the picture.
  const isPanelBeside = useShortWideWindow(tallSubject ? Infinity : undefined) && Boolean(bottom);
  const panelHeight = isEnlarged ? Math.min(bottomHeight, MAX_ENLARGED_PANEL * height) : bottomHeight;
  const panelSize = isPanelBeside ? {width: '45%' as const} : {height: panelHeight + insets.bottom};
  const sides = {paddingLeft: insets.left, paddingRight: insets.right};
  return (
    <View ref={main} role="main" testID={testID} style={[styles.fill, sides, {backgroundColor: background}]}>
      <StatusBar barStyle="light-content" backgroundColor={color.camera} />
      <View style={[styles.black, {paddingTop: insets.top}]}>
        <CameraTopBar {...bar} />
      </View>
      <View style={[styles.camera, isPanelBeside && styles.beside]}>
        <View style={styles.camera}>{children}</View>
        {bottom ? (
          <View style={[styles.black, panelSize, {paddingBottom: insets.bottom}]}>
            <Guilloche center={{x: 0.15, y: 0.92}} rx={170} ry={40} stroke={color.guillocheGreen} />
            <View style={[styles.panel, (isEnlarged || isPanelBeside) && styles.scrolled]}>{bottom}</View>
          </View>
        ) : (
          <View style={{height: insets.bottom}} />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: {flex: 1},
  black: {backgroundColor: color.camera, overflow: 'hidden'},
  panel: {...readableWidth, flex: 1},
  scrolled: {
    display: 'grid',
    gridAutoRows: 'minmax(min-content, 1fr)',
    overflowY: 'auto',
  } as unknown as ViewStyle,
  camera: {flex: 1, minHeight: 0, overflow: 'hidden'},
  beside: {flexDirection: 'row'},
});
