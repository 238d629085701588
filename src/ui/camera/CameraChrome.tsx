import type {ReactNode} from 'react';
import {StatusBar, StyleSheet, useWindowDimensions, View, type ViewStyle} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {column} from '../column';
import {useIsEnlarged} from '../enlarged';
import {Guilloche} from '../Guilloche';
import {color, size} from '../theme';
import {usePage} from '../usePage';
import {useFlatWindow} from '../useShortWindow';
import {CameraTopBar, type CameraTopBarProps} from './CameraTopBar';

interface CameraChromeProps extends Omit<CameraTopBarProps, 'background'> {
  /** The preview and what lies over it. */
  children?: ReactNode;
  /** The control panel under the camera; without it there is none. */
  bottom?: ReactNode;
  /** The panel's height above the phone's bottom edge. */
  bottomHeight?: number;
  /** Shows behind the preview; the bar and the panel are always black. */
  background?: string;
  /** Which page is shown, where the frame stays for several. */
  page?: string;
  testID?: string;
}

/** The share of an enlarged page that the panel may take from the picture. */
const PANEL_ENLARGED = 0.4;

/** The dark frame of every camera screen. */
export function CameraChrome({
  children,
  bottom,
  bottomHeight = size.cameraPanel,
  background = color.camera,
  page,
  testID,
  ...bar
}: CameraChromeProps) {
  const main = usePage(page);
  const insets = useSafeAreaInsets();
  const {height} = useWindowDimensions();
  const isEnlarged = useIsEnlarged();
  // Below the picture of a phone that is turned to its side, the panel would leave none of it.
  const isBeside = useFlatWindow() && Boolean(bottom);
  const panelHeight = isEnlarged ? Math.min(bottomHeight, PANEL_ENLARGED * height) : bottomHeight;
  const panelSize = isBeside ? {width: '45%' as const} : {height: panelHeight + insets.bottom};
  const sides = {paddingLeft: insets.left, paddingRight: insets.right};
  return (
    <View ref={main} role="main" testID={testID} style={[styles.fill, sides, {backgroundColor: background}]}>
      <StatusBar barStyle="light-content" backgroundColor={color.camera} />
      <View style={[styles.black, {paddingTop: insets.top}]}>
        <CameraTopBar {...bar} />
      </View>
      <View style={[styles.camera, isBeside && styles.beside]}>
        <View style={styles.camera}>{children}</View>
        {bottom ? (
          <View style={[styles.black, panelSize, {paddingBottom: insets.bottom}]}>
            <Guilloche center={{x: 0.15, y: 0.92}} rx={170} ry={40} stroke={color.guillocheGreen} />
            <View style={[styles.panel, (isEnlarged || isBeside) && styles.scrolled]}>{bottom}</View>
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
  panel: {...column, flex: 1},
  scrolled: {
    display: 'grid',
    gridAutoRows: 'minmax(min-content, 1fr)',
    overflowY: 'auto',
  } as unknown as ViewStyle,
  camera: {flex: 1, minHeight: 0, overflow: 'hidden'},
  beside: {flexDirection: 'row'},
});
