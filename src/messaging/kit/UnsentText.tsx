import {useState} from 'react';
import {AccessibilityInfo} from 'react-native';
import {useT} from '../../i18n';
import {Clipboard} from '../../platform/Clipboard';
import {ActionButton, color, Txt} from '../../ui';
import '../texts/conversation';

interface UnsentTextProps {
  /** Why the member can't write here. */
  reason: string;
  /** The text that was in the field when it disappeared. */
  text: string;
  /** True when the reason is new and must be announced. */
  isNewReason?: boolean;
}

/** Shown instead of the field as soon as the member can't write any more, with her unsent text to copy. */
export function UnsentText({reason, text, isNewReason = text !== ''}: UnsentTextProps) {
  const {t} = useT();
  const [isCopied, setIsCopied] = useState(false);
  const copy = async () => {
    await Clipboard.setString(text);
    setIsCopied(true);
    AccessibilityInfo.announceForAccessibility(t('common.copied'));
  };
  return (
    <>
      <Txt accessibilityRole={isNewReason ? 'alert' : undefined} color={color.slate}>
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
