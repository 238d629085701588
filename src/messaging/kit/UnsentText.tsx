import {useState} from 'react';
import {AccessibilityInfo} from 'react-native';
import {useT} from '../../i18n';
import {Clipboard} from '../../platform/Clipboard';
import {ActionButton, color, Txt} from '../../ui';
import '../texts/conversation';

interface UnsentTextProps {
  /** Why she can't write here. */
  reason: string;
  /** What stood in the field when it went. */
  text: string;
  /** It has only just come to this. */
  isNews?: boolean;
}

/** Told as soon as it is known, also in the middle of a word, which the member keeps to copy. */
export function UnsentText({reason, text, isNews = text !== ''}: UnsentTextProps) {
  const {t} = useT();
  const [isCopied, setIsCopied] = useState(false);
  const copy = async () => {
    await Clipboard.setString(text);
    setIsCopied(true);
    AccessibilityInfo.announceForAccessibility(t('common.copied'));
  };
  return (
    <>
      <Txt accessibilityRole={isNews ? 'alert' : undefined} color={color.slate}>
        {reason}
      </Txt>
      {text ? (
        <>
          <Txt selectable numberOfLines={3}>
            {text}
          </Txt>
          <ActionButton
            variant="line"
            leadingIcon={isCopied ? 'check' : undefined}
            title={t(isCopied ? 'common.copied' : 'chat.copyText')}
            onPress={copy}
          />
        </>
      ) : null}
    </>
  );
}
