import type {ComponentProps} from 'react';
import {chooseLanguage} from '../../core/session/profileLanguage';
import {type Lang, useT} from '../../i18n';
import {ChoicePills} from '../../ui';

interface LanguageSwitchProps
  extends Pick<ComponentProps<typeof ChoicePills>, 'onInk' | 'compact' | 'testID' | 'style'> {
  onChanged?: (lang: Lang) => void;
}

export function LanguageSwitch({onChanged, ...pills}: LanguageSwitchProps) {
  const {t, lang: current} = useT();
  const choose = (lang: Lang) => {
    void chooseLanguage(lang);
    onChanged?.(lang);
  };
  return (
    <ChoicePills
      {...pills}
      label={t('lang.title')}
      choices={(['en', 'sw'] as const).map(lang => ({value: lang, label: t(`lang.${lang}`)}))}
      value={current}
      onChange={choose}
    />
  );
}
