import {memo, useCallback, useEffect, useRef, useState} from 'react';
import {Pressable, ScrollView, StyleSheet, View} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {toE164} from '../../core/phoneNumber';
import {asList} from '../../core/readers';
import {useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {color, Icon, radius, SearchBox, space, Txt, useAnnounced} from '../../ui';
import {chatApi} from '../chatApi';
import {type Person, readPerson} from '../records';
import {Avatar} from './Avatar';
import '../texts/chat';
import '../texts/people';

const SEARCH_DELAY_MS = 350;
const MIN_LETTERS = 2;
/** How many of the people found are announced. The others are only in the list. */
const MAX_NAMES_ANNOUNCED = 3;

interface PeoplePickerProps {
  selected: Person[];
  onChange: (selected: Person[]) => void;
  /** Allows one person: a new choice replaces the last. */
  single?: boolean;
  /** The ids of people who are in the group already. */
  exclude?: string[];
}

/** Finds people of the organisation by name or phone. */
export function PeoplePicker({selected, onChange, single = false, exclude = []}: PeoplePickerProps) {
  const {t} = useT();
  const [typed, setTyped] = useState('');
  const [found, setFound] = useState<Person[] | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [isSearching, setIsSearching] = useState(false);

  useEffect(() => {
    const q = typed.trim();
    if (q.length < MIN_LETTERS) {
      setFound(null);
      setError(null);
      setIsSearching(false);
      return;
    }
    let isCurrent = true;
    const search = async () => {
      setIsSearching(true);
      try {
        let people = asList(await chatApi.people(q)).map(readPerson);
        const number = toE164(q);
        // Most phone numbers are stored in their international form.
        if (number && !people.length) people = asList(await chatApi.people(number)).map(readPerson);
        if (!isCurrent) return;
        setFound(people);
        setError(null);
      } catch (failure) {
        if (isCurrent) setError(messageOf(failure, t('chat.people.searchFailed')));
      }
      if (isCurrent) setIsSearching(false);
    };
    const timer = setTimeout(search, SEARCH_DELAY_MS);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [typed, t]);

  const isSelected = ({id}: Person) => selected.some(person => person.id === id);
  const without = ({id}: Person) => selected.filter(person => person.id !== id);
  const latestChoose = useRef<(person: Person) => void>(null);
  latestChoose.current = person =>
    onChange(isSelected(person) ? without(person) : single ? [person] : [...selected, person]);
  // This function stays the same, so a tick renders only its own row.
  const choose = useCallback((person: Person) => latestChoose.current?.(person), []);
  const shown = found?.filter(({id}) => !exclude.includes(id));
  const names = shown?.slice(0, MAX_NAMES_ANNOUNCED).map(({name}) => name);
  useAnnounced(names && !isSearching ? names.join(', ') || t('chat.people.nobody') : null);
  // Whoever is chosen appears above the list and moves it down. The second tap of a double tap would choose somebody else.
  const list = useMoveGuard();

  return (
    <View style={styles.picker}>
      {selected.length > 0 && (
        // With a new key, all names are new buttons. The one that moves under the finger then ignores a second tap.
        <View key={selected.length} style={styles.chosen}>
          {selected.map(person => (
            <Pressable
              key={person.id}
              accessibilityRole="button"
              accessibilityLabel={t('chat.removeName', {name: person.name})}
              onPress={() => onChange(without(person))}
              style={styles.pill}
            >
              <Txt variant="strongS" color={color.white}>
                {person.name}
              </Txt>
              <Icon name="x" size={16} color={color.white} />
            </Pressable>
          ))}
        </View>
      )}
      <SearchBox
        value={typed}
        onChange={setTyped}
        placeholder={t('chat.people.placeholder')}
        accessibilityLabel={t('chat.people.find')}
        busy={isSearching}
        // The next name replaces the one of the person just chosen.
        selectTextOnFocus={selected.length > 0}
      />
      {error && (
        <Txt accessibilityRole="alert" variant="small" color={color.signalDeep}>
          {error}
        </Txt>
      )}
      {shown?.length === 0 && !isSearching && <Txt color={color.slate}>{t('chat.people.nobody')}</Txt>}
      {shown && shown.length > 0 && (
        <View ref={list}>
          <ScrollView style={styles.found} keyboardShouldPersistTaps="handled">
            {shown.map((person, index) => (
              <PersonRow
                key={person.id}
                person={person}
                index={index}
                isSelected={isSelected(person)}
                onChoose={choose}
              />
            ))}
          </ScrollView>
        </View>
      )}
    </View>
  );
}

interface PersonRowProps {
  person: Person;
  /** Renders the row again when it moves, so that it ignores taps for a moment. */
  index: number;
  isSelected: boolean;
  onChoose: (person: Person) => void;
}

const PersonRow = memo(function PersonRow({person, isSelected, onChoose}: PersonRowProps) {
  const {name, label, isStaff} = person;
  // The results for the next letters may replace the last ones under the finger. A tap would choose the wrong person.
  const row = useMoveGuard({whenNew: true});
  return (
    <Pressable
      ref={row}
      accessibilityRole="checkbox"
      accessibilityLabel={[name, label].filter(Boolean).join(', ')}
      accessibilityState={{checked: isSelected}}
      onPress={() => onChoose(person)}
      style={styles.row}
    >
      <Avatar name={name} size={42} tone={isStaff ? 'deep' : 'grey'} />
      <View style={styles.texts}>
        <Txt variant="strong">{name}</Txt>
        {label && (
          <Txt variant="small" color={color.slate}>
            {label}
          </Txt>
        )}
      </View>
      <View style={[styles.check, isSelected && styles.checked]}>
        {isSelected && <Icon name="check" size={16} strokeWidth={3} />}
      </View>
    </Pressable>
  );
});

const styles = StyleSheet.create({
  picker: {gap: space.m},
  chosen: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.xs,
    minHeight: 44,
    paddingHorizontal: space.m,
    borderRadius: radius.pill,
    backgroundColor: color.ink,
  },
  found: {maxHeight: 320},
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 64, paddingVertical: space.s},
  texts: {flex: 1, minWidth: 0},
  check: {
    width: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 2,
    borderColor: color.accentGrey,
    alignItems: 'center',
    justifyContent: 'center',
  },
  checked: {borderColor: color.brand, backgroundColor: color.brand},
});
