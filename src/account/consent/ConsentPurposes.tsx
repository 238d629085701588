import {Pressable, StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {color, Icon, IconBadge, Pill, radius, space, type} from '../../ui';
import {consentWords, MEMBER_CONSENT_PURPOSES, toggleConsent} from './consent';
import '../texts/consent';

interface ConsentPurposesProps {
  ticked: readonly string[];
  onChange: (ticked: string[]) => void;
}

/** A card to tick for each use of the member's data. */
export function ConsentPurposes({ticked, onChange}: ConsentPurposesProps) {
  const {t} = useT();
  return MEMBER_CONSENT_PURPOSES.map(({key, icon, required}) => {
    const words = consentWords(key);
    const [label, line] = [t(words.label), t(words.line)];
    const tag = t(required ? 'auth.consent.needed' : 'auth.consent.choice');
    const isTicked = ticked.includes(key);
    return (
      <Pressable
        key={key}
        accessibilityRole="checkbox"
        accessibilityLabel={`${label}. ${line} ${tag}`}
        accessibilityState={{checked: isTicked}}
        onPress={() => onChange(toggleConsent(ticked, key))}
        style={[styles.card, isTicked && styles.ticked]}
      >
        <IconBadge
          icon={icon}
          size={44}
          tone={isTicked ? 'green' : 'grey'}
          style={isTicked && {backgroundColor: color.white}}
        />
        <View style={styles.texts}>
          <Text style={[type.strong, {color: color.ink}]}>{label}</Text>
          <Text style={[type.bodyS, {color: color.ink2}]}>{line}</Text>
          <Pill label={tag} tone={required ? 'amber' : 'grey'} style={styles.tag} />
        </View>
        <View style={[styles.box, isTicked && styles.boxTicked]}>
          {isTicked && <Icon name="check" size={18} strokeWidth={3} color={color.ink} />}
        </View>
      </Pressable>
    );
  });
}

// Both borders take the same room, so that a tick moves nothing.
const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 84,
    padding: 13,
    borderRadius: radius.card,
    borderWidth: 1,
    borderColor: color.line,
    backgroundColor: color.white,
  },
  ticked: {padding: 12, borderWidth: 2, borderColor: color.brand, backgroundColor: color.mintSoft},
  texts: {flex: 1, minWidth: 0, gap: 2},
  tag: {marginTop: space.xs},
  box: {
    width: 28,
    height: 28,
    borderRadius: 8,
    borderWidth: 2,
    borderColor: color.accentGrey,
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  boxTicked: {borderColor: color.brand, backgroundColor: color.brand},
});
