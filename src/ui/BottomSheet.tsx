import {type ReactNode, useContext, useEffect, useLayoutEffect, useRef} from 'react';
import {Modal, Pressable, ScrollView, StyleSheet, View, type ViewStyle} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {useT} from '../i18n';
import {showWhenEnlarged} from '../platform/comeIntoView';
import {elementOf} from '../platform/elementOf';
import {InFrontContext} from '../platform/focus/InFrontContext';
import {IconButton} from './IconButton';
import {OnInkContext} from './OnInkContext';
import {sheetCorners, TONES} from './Sheet';
import {Txt} from './Txt';
import {color, radius, size, space} from './theme';
import {useAnnounced} from './useAnnounced';
import {useVeryShortWindow} from './useShortWindow';

interface BottomSheetProps {
  visible: boolean;
  title: string;
  /** A short line above the title. */
  kicker?: string;
  /** Shown before the title. */
  leading?: ReactNode;
  onClose: () => void;
  /** The close button's name for screen readers. */
  closeLabel?: string;
  /**
   * `anything`: the close button, the back button or a tap beside the sheet. `button`: no tap beside the sheet, because
   * it would lose what the member typed. `nothing`: while a response is awaited.
   */
  closedBy?: 'anything' | 'button' | 'nothing';
  /** Goes back one page within the sheet. The sheet then has its own back button, and the browser's does the same. */
  onBack?: () => void;
  /** Stays in view above the content. */
  top?: ReactNode;
  /** Stays in view below the content: the buttons. */
  footer?: ReactNode;
  tone?: 'white' | 'fog';
  /**
   * Whether the sheet comes into view on a page enlarged with two fingers. False on a ballot: after the sheet has closed,
   * the second tap of a double tap could mark a candidate who has moved under the finger.
   */
  comesIntoView?: boolean;
  children?: ReactNode;
}

/** Shows a short task or a choice over the lower part of the screen. Its children lose their state when it closes. */
export function BottomSheet({
  visible,
  title,
  kicker,
  leading,
  onClose,
  closeLabel,
  closedBy = 'anything',
  onBack,
  top,
  footer,
  tone = 'white',
  comesIntoView = true,
  children,
}: BottomSheetProps) {
  const {t} = useT();
  const insets = useSafeAreaInsets();
  const isVeryShort = useVeryShortWindow();
  const isLocked = closedBy === 'nothing';
  // Some screen readers don't read a title that gets the focus while the page behind is made inert, so the title is
  // also announced.
  const isInFront = useContext(InFrontContext);
  useAnnounced(visible && isInFront ? title : null);
  const sheet = useRef<View>(null);
  // New content starts at its top. In a very short window the whole sheet scrolls, not only the content.
  useLayoutEffect(() => {
    if (sheet.current) elementOf(sheet.current).scrollTop = 0;
  }, [title]);
  useEffect(() => {
    if (visible && comesIntoView) showWhenEnlarged(elementOf(sheet.current));
  }, [visible, comesIntoView]);
  const buttonLook = [styles.button, {backgroundColor: tone === 'white' ? color.fog : color.white}];
  return (
    <Modal
      transparent
      visible={visible}
      animationType="fade"
      accessibilityLabel={title}
      onRequestClose={() => !isLocked && (onBack ?? onClose)()}
    >
      <View style={[styles.over, {paddingTop: insets.top}]}>
        <Pressable
          aria-hidden
          focusable={false}
          testID="beside-sheet"
          onPress={() => closedBy === 'anything' && onClose()}
          style={styles.backdrop}
        />
        <OnInkContext value={false}>
          <View
            {...SHAPE}
            ref={sheet}
            style={[styles.sheet, {backgroundColor: TONES[tone]}, isVeryShort && styles.scrolled]}
          >
            <View style={styles.header}>
              {onBack && (
                <IconButton
                  icon="back"
                  accessibilityLabel={t('common.back')}
                  onPress={onBack}
                  disabled={isLocked}
                  style={buttonLook}
                />
              )}
              {leading}
              <View style={styles.titles}>
                {kicker ? (
                  <Txt variant="bodyS" color={color.slate}>
                    {kicker}
                  </Txt>
                ) : null}
                <Txt accessibilityRole="header" variant="h1" style={styles.title}>
                  {title}
                </Txt>
              </View>
              <IconButton
                icon="close"
                accessibilityLabel={closeLabel ?? t('common.close')}
                onPress={onClose}
                disabled={isLocked}
                style={buttonLook}
              />
            </View>
            {top && <View style={styles.top}>{top}</View>}
            <ScrollView
              // Arrow keys scroll only a focused area, and a sheet with nothing but text has nothing else to focus.
              focusable
              key={title}
              keyboardShouldPersistTaps="handled"
              style={isVeryShort && styles.whole}
              contentContainerStyle={[styles.content, !footer && {paddingBottom: space.xl + insets.bottom}]}
            >
              {children}
            </ScrollView>
            {footer && (
              <View style={[styles.footer, {paddingBottom: space.l + insets.bottom}]}>{footer}</View>
            )}
          </View>
        </OnInkContext>
      </View>
    </Modal>
  );
}

/** In forced-colours mode the sheet would have no visible edge; `kit.css` draws one. */
const SHAPE = {dataSet: {shape: 'sheet'}} as object;

/** Slides up the sheet alone, while `Modal` fades in the backdrop. */
const slidesUp = {
  animationDuration: '250ms',
  animationTimingFunction: 'cubic-bezier(0.215, 0.61, 0.355, 1)',
  animationKeyframes: {'0%': {transform: 'translateY(100%)'}, '100%': {transform: 'translateY(0%)'}},
} as ViewStyle;

const styles = StyleSheet.create({
  over: {flex: 1, justifyContent: 'flex-end', alignItems: 'center'},
  backdrop: {position: 'absolute', inset: 0, backgroundColor: color.backdrop},
  sheet: {...sheetCorners, ...slidesUp, width: '100%', maxWidth: 560, maxHeight: '90%'},
  scrolled: {maxHeight: '100%', overflow: 'scroll'},
  whole: {flexGrow: 0, flexShrink: 0},
  header: {flexDirection: 'row', alignItems: 'center', gap: space.m, padding: space.l},
  titles: {flex: 1, minWidth: 0},
  title: {overflowWrap: 'anywhere'} as ViewStyle,
  button: {width: size.buttonS, height: size.buttonS, borderRadius: radius.full},
  top: {paddingHorizontal: space.l, paddingBottom: space.s},
  content: {gap: space.m, paddingHorizontal: space.l, paddingTop: space.xs, paddingBottom: space.m},
  footer: {gap: space.s, paddingHorizontal: space.l, paddingTop: space.s},
});
