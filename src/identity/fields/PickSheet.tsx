import type {ReactNode} from 'react';
import {Modal, ScrollView, StyleSheet, View} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {useT} from '../../i18n';
import {color, IconButton, radius, SearchBox, size, space, Txt} from '../../ui';

interface PickSheetProps {
  visible: boolean;
  title: string;
  kicker?: string;
  onClose: () => void;
  /** Goes back within the sheet; the phone's back step does the same. */
  onBack?: () => void;
  search?: {value: string; onChange: (text: string) => void; placeholder: string};
  children: ReactNode;
}

/** A list to pick from, over the lower part of the screen. A tap beside it closes nothing. */
export function PickSheet({visible, title, kicker, onClose, onBack, search, children}: PickSheetProps) {
  const {t} = useT();
  const {bottom} = useSafeAreaInsets();
  return (
    <Modal
      transparent
      visible={visible}
      animationType="slide"
      accessibilityLabel={title}
      onRequestClose={onBack ?? onClose}
    >
      <View style={styles.backdrop}>
        <View style={[styles.sheet, {paddingBottom: bottom}]}>
          <View style={styles.header}>
            {onBack && (
              <IconButton
                icon="back"
                accessibilityLabel={t('common.back')}
                onPress={onBack}
                style={styles.button}
              />
            )}
            <View style={styles.titles}>
              {kicker ? (
                <Txt variant="bodyS" color={color.slate}>
                  {kicker}
                </Txt>
              ) : null}
              <Txt accessibilityRole="header" variant="h1">
                {title}
              </Txt>
            </View>
            <IconButton
              icon="close"
              accessibilityLabel={t('common.close')}
              onPress={onClose}
              style={styles.button}
            />
          </View>
          {search && (
            <View style={styles.search}>
              <SearchBox {...search} />
            </View>
          )}
          {/* Another list begins at its top. */}
          <ScrollView key={title} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
            {children}
          </ScrollView>
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  backdrop: {flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(16,24,32,0.62)'},
  sheet: {
    maxHeight: '90%',
    borderTopLeftRadius: radius.action,
    borderTopRightRadius: radius.action,
    backgroundColor: color.white,
  },
  header: {flexDirection: 'row', alignItems: 'center', gap: space.m, padding: space.l},
  titles: {flex: 1, minWidth: 0},
  button: {width: size.buttonS, height: size.buttonS, borderRadius: radius.full, backgroundColor: color.fog},
  search: {paddingHorizontal: space.l, paddingBottom: space.s},
  content: {gap: space.s, paddingHorizontal: space.l, paddingTop: space.xs, paddingBottom: space.xl},
});
