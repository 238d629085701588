import {useState} from 'react';
import {useT} from '../../i18n';
import {ActionButton, Card, space} from '../../ui';
import {PeoplePicker} from '../kit/PeoplePicker';
import type {Person} from '../records';
import '../texts/details';

interface AddPeopleProps {
  /** The people who are in the group already. */
  participants: Person[];
  busy: boolean;
  /** Returns whether the people were added. */
  onAdd: (people: Person[]) => Promise<boolean>;
}

export function AddPeople({participants, busy, onAdd}: AddPeopleProps) {
  const {t} = useT();
  const [picked, setPicked] = useState<Person[] | null>(null);
  if (!picked) {
    return (
      <ActionButton
        variant="line"
        leadingIcon="plus"
        title={t('chat.addPeople')}
        onPress={() => setPicked([])}
      />
    );
  }
  const participantIds = participants.map(({id}) => id);
  // If a response was lost, some of these people may be in the group already.
  const chosen = picked.filter(({id}) => !participantIds.includes(id));
  const add = async () => {
    if (await onAdd(chosen)) setPicked(null);
  };
  return (
    <Card padding={space.l} style={{gap: space.m}}>
      <PeoplePicker selected={chosen} onChange={setPicked} exclude={participantIds} />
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
