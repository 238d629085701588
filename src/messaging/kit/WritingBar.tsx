import {useEffect, useRef, useState} from 'react';
import {
  ActivityIndicator,
  Pressable,
  StyleSheet,
  TextInput,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import {useT} from '../../i18n';
import {KEEPS_KEYBOARD_OPEN} from '../../platform/focus/keepKeyboardOpen';
import {useGrowingField} from '../../platform/useGrowingField';
import {
  ABOVE_WHEN_ENLARGED,
  color,
  Icon,
  IconButton,
  radius,
  space,
  Txt,
  type,
  useIsEnlarged,
} from '../../ui';
import {MAX_BODY_LENGTH} from '../limits';
import '../texts/conversation';

/** From this length on, a counter shows, because the field cuts a long pasted text without notice. */
const COUNTED_FROM = 0.8 * MAX_BODY_LENGTH;

/** The share of the page that error, quote and counter may take. With more, "Send" would be below the page's end. */
const MAX_NOTES_SHARE = 0.3;

interface WritingBarProps {
  value: string;
  onChange: (text: string) => void;
  onSend: () => void;
  canSend: boolean;
  busy: boolean;
  error: string | null;
  placeholder: string;
  /** The field's name for screen readers. */
  label: string;
  onAttach?: () => void;
  /** The message being answered. */
  replyTo?: {id: string; name: string; text: string} | null;
  onCancelReply?: () => void;
}

/** The bar in which messages and replies are written. Its field grows with the text. */
export function WritingBar({
  value,
  onChange,
  onSend,
  canSend,
  busy,
  error,
  placeholder,
  label,
  onAttach,
  replyTo,
  onCancelReply,
}: WritingBarProps) {
  const {t} = useT();
  const [focused, setFocused] = useState(false);
  const field = useGrowingField(value);
  const isCounted = value.length > COUNTED_FROM;
  const isEnlarged = useIsEnlarged();
  // An error's height is limited on every page, because the phone's font can be large although the page isn't enlarged.
  const maxNotesHeight = MAX_NOTES_SHARE * useWindowDimensions().height;
  // Focus the field when the member chooses a message to answer, but not when an unsent answer returns to the field.
  // Such a return also changes the text or the error.
  const answeredId = replyTo?.id;
  const before = useRef({answeredId, error, value});
  useEffect(() => {
    const {current: last} = before;
    const isChosen = answeredId !== last.answeredId && error === last.error && value === last.value;
    before.current = {answeredId, error, value};
    if (answeredId && isChosen) field.current?.focus();
  }, [answeredId, error, value, field]);
  return (
    <View {...KEEPS_KEYBOARD_OPEN} style={styles.bar}>
      {(error || replyTo || isCounted) && (
        <View style={[styles.notes, isEnlarged && {maxHeight: maxNotesHeight}]}>
          {error && (
            <View accessibilityRole="alert" style={[styles.notes, {maxHeight: maxNotesHeight}]}>
              <View style={styles.line}>
                <Icon name="alert" size={18} color={color.neg} />
                <Txt variant="small" color={color.signalDeep} style={styles.texts}>
                  {error}
                </Txt>
              </View>
            </View>
          )}
          {replyTo && (
            <View style={styles.line}>
              <Icon name="reply" size={20} color={color.brandDeep} />
              <View style={styles.texts}>
                <Txt variant="strongS" numberOfLines={1}>
                  {t('chat.replyTo', {name: replyTo.name})}
                </Txt>
                <Txt variant="small" color={color.slate} numberOfLines={1}>
                  {replyTo.text}
                </Txt>
              </View>
              <IconButton icon="x" accessibilityLabel={t('chat.cancelReply')} onPress={onCancelReply} />
            </View>
          )}
          {isCounted && (
            <Txt variant="small" color={color.slate} align="right">
              {`${value.length}/${MAX_BODY_LENGTH}`}
            </Txt>
          )}
        </View>
      )}
      <View style={styles.row}>
        {onAttach && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('chat.addFile')}
            onPress={onAttach}
            style={({pressed}) => [styles.round, styles.attach, pressed && styles.pressed]}
          >
            <Icon name="clip" size={24} />
          </Pressable>
        )}
        <TextInput
          {...ABOVE_WHEN_ENLARGED}
          ref={field}
          multiline
          accessibilityLabel={label}
          placeholder={placeholder}
          placeholderTextColor={color.ink3}
          value={value}
          onChangeText={onChange}
          maxLength={MAX_BODY_LENGTH}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
          style={[styles.input, {borderColor: focused ? color.ink : color.accentGrey}]}
        />
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t('common.send')}
          accessibilityState={{disabled: !canSend, busy}}
          disabled={!canSend}
          onPress={onSend}
          style={({pressed}) => [
            styles.round,
            {backgroundColor: canSend ? color.brand : color.fog},
            pressed && styles.pressed,
          ]}
        >
          {busy ? (
            <ActivityIndicator color={color.ink3} />
          ) : (
            <Icon name="send" size={24} color={canSend ? color.ink : color.ink3} />
          )}
        </Pressable>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {gap: space.s},
  notes: {gap: space.s, overflowY: 'auto'} as unknown as ViewStyle,
  line: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  texts: {flex: 1, minWidth: 0},
  row: {flexDirection: 'row', alignItems: 'flex-end', gap: space.s},
  round: {width: 52, height: 52, borderRadius: radius.full, alignItems: 'center', justifyContent: 'center'},
  attach: {borderWidth: 1.5, borderColor: color.accentGrey},
  pressed: {opacity: 0.7},
  input: {
    ...type.bodyL,
    flex: 1,
    minWidth: 0,
    minHeight: 52,
    maxHeight: 140,
    paddingHorizontal: space.l,
    paddingVertical: 13,
    borderWidth: 1.5,
    borderRadius: 26,
    backgroundColor: color.fog,
    color: color.ink,
    fieldSizing: 'content',
  } as TextStyle,
});
