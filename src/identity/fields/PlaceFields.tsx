import {useEffect, useEffectEvent, useState} from 'react';
import {View} from 'react-native';
import {BottomSheet, SearchBox, TextField} from '../../ui';
import '../texts/places';
import {apiClient} from '../../core/api/apiClient';
import {type TextKey, useT} from '../../i18n';
import {PickBox} from './PickBox';
import {PickRow} from './PickRow';
import {PickState} from './PickState';
import {filterPlaces, findPlace, type Place, type PlaceChoice} from './places';
import {type PlaceList, useCounties, usePlaceList} from './usePlaceList';

type Level = keyof PlaceChoice;

interface LevelTexts {
  label: TextKey;
  title: TextKey;
  choose: TextKey;
  /** The placeholder while the field is disabled, such as "Choose the county first". */
  parentFirst?: TextKey;
}

const LEVELS: readonly Level[] = ['county', 'constituency', 'ward'];
const TEXTS: Record<Level, LevelTexts> = {
  county: {label: 'auth.place.county', title: 'auth.place.yourCounty', choose: 'auth.place.chooseCounty'},
  constituency: {
    label: 'auth.place.constituency',
    title: 'auth.place.yourConstituency',
    choose: 'auth.place.chooseConstituency',
    parentFirst: 'auth.place.countyFirst',
  },
  ward: {
    label: 'auth.place.ward',
    title: 'auth.place.yourWard',
    choose: 'auth.place.chooseWard',
    parentFirst: 'auth.place.constituencyFirst',
  },
};

/** Lists up to this length are faster to read than to search. */
const MAX_WITHOUT_SEARCH = 10;

interface PlaceFieldsProps {
  value: PlaceChoice;
  /** `isOtherPlace` is true if the member has picked another place than before. The levels below it are then empty. */
  onChange: (choice: PlaceChoice, isOtherPlace: boolean) => void;
  /**
   * Called with the spelling of the server's lists if `value` has another one, for example from an ID card. The member
   * hasn't changed anything.
   */
  onRespell?: (choice: PlaceChoice) => void;
  countyRequired?: boolean;
}

/**
 * Lets the member pick her county, constituency and ward from the server's lists, or type them if there is no
 * list.
 */
export function PlaceFields({value, onChange, onRespell, countyRequired = false}: PlaceFieldsProps) {
  const {t} = useT();
  const [isOpen, setIsOpen] = useState(false);
  const [openLevel, setOpenLevel] = useState<Level>('county');
  const [search, setSearch] = useState('');
  const [typedLevels, setTypedLevels] = useState<readonly Level[]>([]);

  const counties = useCounties();
  const county = findPlace(counties.places, value.county);
  const constituencies = usePlaceList(county && `c:${county.code}`, () =>
    apiClient.getGeoConstituencies(county!.code),
  );
  const constituency = findPlace(constituencies.places, value.constituency);
  const wards = usePlaceList(constituency && `w:${constituency.code}`, () =>
    apiClient.getGeoWards(constituency!.code),
  );
  const ward = findPlace(wards.places, value.ward);

  const lists: Record<Level, PlaceList> = {county: counties, constituency: constituencies, ward: wards};
  const found: Record<Level, Place | null> = {county, constituency, ward};
  const parents: Record<Level, Place | null> = {county: null, constituency: county, ward: constituency};

  // A typed place has no list below it, so the levels below must be typed too.
  const isTyped = (level: Level) =>
    LEVELS.slice(0, LEVELS.indexOf(level) + 1).some(
      levelAbove => typedLevels.includes(levelAbove) || lists[levelAbove].status === 'empty',
    );

  // Show the spelling of the server's lists: a card or a profile may write the same place differently.
  const asListed = {...value};
  for (const level of LEVELS) if (!isTyped(level)) asListed[level] = found[level]?.name ?? value[level];
  const isAsListed = LEVELS.every(level => asListed[level] === value[level]);
  const storeListedNames = useEffectEvent(() => onRespell?.(asListed));
  useEffect(() => {
    if (!isAsListed) storeListedNames();
  }, [isAsListed]);

  const open = (level: Level) => {
    setOpenLevel(level);
    setIsOpen(true);
  };
  const close = () => {
    setIsOpen(false);
    setSearch('');
  };
  const pick = ({code, name}: Place) => {
    const choice = {...value, [openLevel]: name};
    const isOtherPlace = code !== found[openLevel]?.code;
    if (isOtherPlace) {
      for (const below of LEVELS.slice(LEVELS.indexOf(openLevel) + 1)) choice[below] = '';
    }
    onChange(choice, isOtherPlace);
    close();
  };

  return (
    <View style={{gap: 14}}>
      {LEVELS.map(level => {
        const texts = TEXTS[level];
        const label = t(texts.label) + (level === 'county' && countyRequired ? ' *' : '');
        if (isTyped(level)) {
          return (
            <TextField
              key={level}
              label={label}
              value={value[level]}
              onChangeText={text => onChange({...value, [level]: text}, false)}
              placeholder={t(texts.title)}
              autoCapitalize="words"
              autoCorrect={false}
            />
          );
        }
        const isDisabled = texts.parentFirst !== undefined && !parents[level];
        return (
          <PickBox
            key={level}
            label={label}
            value={asListed[level]}
            placeholder={t(isDisabled ? texts.parentFirst! : texts.choose)}
            disabled={isDisabled}
            onPress={() => open(level)}
          />
        );
      })}
      <BottomSheet
        visible={isOpen}
        title={t(TEXTS[openLevel].title)}
        kicker={parents[openLevel]?.name}
        onClose={close}
        closedBy="button"
        top={
          lists[openLevel].places.length > MAX_WITHOUT_SEARCH && (
            <SearchBox value={search} onChange={setSearch} placeholder={t('auth.place.search')} />
          )
        }
      >
        <PlaceRows
          list={lists[openLevel]}
          shown={filterPlaces(lists[openLevel].places, search)}
          chosen={found[openLevel]}
          onPick={pick}
          onType={() => {
            setTypedLevels([...typedLevels, openLevel]);
            close();
          }}
        />
      </BottomSheet>
    </View>
  );
}

interface PlaceRowsProps {
  list: PlaceList;
  shown: readonly Place[];
  chosen: Place | null;
  onPick: (place: Place) => void;
  onType: () => void;
}

function PlaceRows({list, shown, chosen, onPick, onType}: PlaceRowsProps) {
  const {t} = useT();
  if (list.status === 'loading' || list.status === 'idle') return <PickState status="loading" />;
  if (list.status === 'failed') return <PickState status="failed" onRetry={list.retry} onType={onType} />;
  if (!shown.length) return <PickState status="empty" emptyText={t('auth.place.noMatch')} onType={onType} />;
  return shown.map(place => (
    <PickRow
      key={place.code}
      label={place.name}
      chosen={place.code === chosen?.code}
      onPress={() => onPick(place)}
    />
  ));
}
