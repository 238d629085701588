import {ActivityIndicator, type TextInputProps, type TextStyle} from 'react-native';
import {useT} from '../i18n';
import {Icon} from './Icon';
import {IconButton} from './IconButton';
import {InputBox} from './InputBox';
import {color, space, type} from './theme';

interface SearchBoxProps
  extends Pick<TextInputProps, 'accessibilityLabel' | 'autoFocus' | 'selectTextOnFocus'> {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
  /** True while the server is searching. */
  busy?: boolean;
  /** Called by the search key of the phone's keyboard. */
  onSubmit?: () => void;
}

/** A field whose text filters the list below it. */
export function SearchBox({
  value,
  onChange,
  placeholder,
  accessibilityLabel = placeholder,
  autoFocus,
  selectTextOnFocus,
  busy = false,
  onSubmit,
}: SearchBoxProps) {
  const {t} = useT();
  return (
    <InputBox
      accessibilityLabel={accessibilityLabel}
      placeholder={placeholder}
      value={value}
      onChangeText={onChange}
      autoFocus={autoFocus}
      selectTextOnFocus={selectTextOnFocus}
      autoCorrect={false}
      onSubmitEditing={onSubmit}
      enterKeyHint="search"
      before={<Icon name="search" color={color.ink3} />}
      after={
        <>
          {busy && <ActivityIndicator aria-hidden color={color.ink3} style={{marginRight: space.m}} />}
          {value !== '' && (
            <IconButton
              icon="x"
              onInk={false}
              accessibilityLabel={t('nav.kit.clearSearch')}
              onPress={() => onChange('')}
            />
          )}
        </>
      }
      boxStyle={{paddingLeft: space.l}}
      // The margin keeps the whole frame in view when the page scrolls to the field.
      style={[type.bodyL, {paddingHorizontal: space.m, scrollMarginTop: space.m} as TextStyle]}
    />
  );
}
