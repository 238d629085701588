import {useEffect, useEffectEvent, useState} from 'react';
import {View} from 'react-native';
import {Button, color, Txt} from '../../src/ui';
import {type Light, type Person, SpecimenHead} from '../specimens/head/SpecimenHead';
import {styles} from './styles';

const PEOPLE: Person[] = ['amani', 'baraka', 'wanja'];
const LIGHTS: Light[] = ['day', 'dim', 'side', 'bright'];

/** Puts an invented person in front of the camera, with controls for her movements. */
export function HeadControls({onReady}: {onReady: () => void}) {
  const [person, setPerson] = useState<Person>('amani');
  const [head, setHead] = useState<SpecimenHead | null>(null);
  const tellReady = useEffectEvent(onReady);

  useEffect(() => {
    let close = () => {};
    let isUnmounted = false;
    SpecimenHead.open(person).then(opened => {
      if (isUnmounted) return opened.close();
      const restoreCamera = opened.replaceCamera();
      close = () => {
        restoreCamera();
        opened.close();
      };
      setHead(opened);
      tellReady();
    });
    return () => {
      isUnmounted = true;
      close();
    };
  }, [person]);

  if (!head) return null;
  return (
    <View key={person} style={styles.panel}>
      <Slider label="Turn" from={-60} to={60} onMove={degrees => head.turn(degrees, 0)} />
      <Slider label="Tilt" from={-35} to={35} onMove={degrees => head.tilt(degrees, 0)} />
      <Slider label="Lean" from={-30} to={30} onMove={degrees => head.roll(degrees, 0)} />
      <Slider label="Distance" from={0.7} to={3} initial={1} onMove={arms => head.distance(arms)} />
      <View style={styles.row}>
        {PEOPLE.map(name => (
          <Choice key={name} title={name} chosen={name === person} onPress={() => setPerson(name)} />
        ))}
        {LIGHTS.map(light => (
          <Choice key={light} title={`${light} light`} onPress={() => head.light(light)} />
        ))}
        <Choice title="Blink" onPress={() => head.blink()} />
        <Choice title="Leave" onPress={() => head.leave()} />
        <Choice title="Come" onPress={() => head.come()} />
        <Choice title="Hold a card" onPress={() => head.card(2)} />
        <Choice title="Put it away" onPress={() => head.card(null)} />
        <Choice
          title="Bring a friend"
          onPress={() => head.company(person === 'baraka' ? 'wanja' : 'baraka')}
        />
        <Choice title="Stand alone" onPress={() => head.company(null)} />
      </View>
    </View>
  );
}

function Choice({title, chosen = false, onPress}: {title: string; chosen?: boolean; onPress: () => void}) {
  return (
    <Button size="s" full={false} variant={chosen ? 'primary' : 'quiet'} title={title} onPress={onPress} />
  );
}

interface SliderProps {
  label: string;
  from: number;
  to: number;
  initial?: number;
  onMove: (value: number) => void;
}

function Slider({label, from, to, initial = 0, onMove}: SliderProps) {
  return (
    <label style={{display: 'grid', gridTemplateColumns: '5em 1fr'}}>
      <Txt color={color.white}>{label}</Txt>
      <input
        type="range"
        min={from}
        max={to}
        step="any"
        defaultValue={initial}
        onChange={event => onMove(Number(event.target.value))}
      />
    </label>
  );
}
