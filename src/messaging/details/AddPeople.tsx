import {useState} from 'react';
import {useT} from '../../i18n';
import {ActionButton, Card, space} from '../../ui';
import {PeoplePicker} from '../kit/PeoplePicker';
import type {Person} from '../records';
import '../texts/details';

interface AddPeopleProps {
  /** Those who are in the group already. */
  known: Person[];
  busy: boolean;
  onAdd: (people: Person[]) => Promise<void>;
}

export function AddPeople({known, busy, onAdd}: AddPeopleProps) {
  const {t} = useT();
  const [chosen, setChosen] = useState<Person[] | null>(null);
  if (!chosen) {
    return (
      <ActionButton
        variant="line"
        leadingIcon="plus"
        title={t('chat.addPeople')}
        onPress={() => setChosen([])}
      />
    );
  }
  const add = async () => {
    await onAdd(chosen);
    setChosen(null);
  };
  return (
    <Card padding={space.l} style={{gap: space.m}}>
      <PeoplePicker selected={chosen} onChange={setChosen} exclude={known.map(({id}) => id)} />
      <ActionButton
        variant="green"
        title={chosen.length ? t('chat.addN', {count: chosen.length}) : t('chat.add')}
        onPress={add}
        disabled={chosen.length === 0}
        loading={busy}
      />
    </Card>
  );
}
