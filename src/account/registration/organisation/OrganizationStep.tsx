import {Pressable, StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {
  Card,
  color,
  EmptyState,
  FailedState,
  Icon,
  Monogram,
  radius,
  SearchBox,
  SkeletonCard,
  size,
  space,
  Txt,
} from '../../../ui';
import '../../texts/registration';
import {organizationsNamed, type PublicOrganization, typeWords} from './PublicOrganization';
import type {Organizations} from './useOrganizations';

/** Whom the member joins. */
export function OrganizationStep({organizations}: {organizations: Organizations}) {
  const {t} = useT();
  const {search, setSearch} = organizations;
  return (
    <>
      <SearchBox value={search} onChange={setSearch} placeholder={t('auth.reg.searchOrgs')} />
      <Found organizations={organizations} />
    </>
  );
}

function Found({organizations}: {organizations: Organizations}) {
  const {t} = useT();
  const {loading, hasFailed, reload, search, chosen, choose} = organizations;
  if (loading) return <SkeletonCard />;
  if (hasFailed) {
    return (
      <FailedState
        title={t('auth.reg.orgsFailed')}
        body={t('common.offlineBody')}
        onRetry={() => void reload()}
      />
    );
  }
  const found = organizationsNamed(organizations.organizations, search);
  if (!found.length) {
    return (
      <EmptyState
        icon="search"
        title={t('auth.reg.noOrgs')}
        body={t(search ? 'auth.reg.noOrgsSearch' : 'auth.reg.noOrgsOpen')}
      />
    );
  }
  return (
    <Card accessibilityRole="radiogroup" padding={0}>
      {found.map((organization, index) => (
        <OrganizationRow
          key={organization.id}
          organization={organization}
          isChosen={organization.id === chosen?.id}
          isLast={index === found.length - 1}
          onChoose={() => choose(organization)}
        />
      ))}
    </Card>
  );
}

interface OrganizationRowProps {
  organization: PublicOrganization;
  isChosen: boolean;
  isLast: boolean;
  onChoose: () => void;
}

function OrganizationRow({organization, isChosen, isLast, onChoose}: OrganizationRowProps) {
  const {t} = useT();
  const {name} = organization;
  const words = typeWords(organization.type, t);
  return (
    <Pressable
      accessibilityRole="radio"
      accessibilityLabel={`${name}, ${words}`}
      accessibilityState={{checked: isChosen}}
      onPress={onChoose}
      style={({pressed}) => [styles.row, !isLast && styles.ruled, pressed && styles.pressed]}
    >
      {isChosen ? (
        <View style={styles.chosen}>
          <Icon name="check" strokeWidth={3} color={color.ink} />
        </View>
      ) : (
        <Monogram name={name} size={40} />
      )}
      <View style={styles.names}>
        <Txt variant="strong" numberOfLines={2}>
          {name}
        </Txt>
        <Txt variant="small" color={color.ink3}>
          {words}
        </Txt>
      </View>
      <View style={[styles.radio, isChosen && styles.radioOn]}>
        {isChosen && <View style={styles.dot} />}
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: size.rowL, padding: space.card},
  ruled: {borderBottomWidth: 1, borderBottomColor: color.divider},
  pressed: {opacity: 0.7},
  chosen: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 11,
    backgroundColor: color.brand,
  },
  names: {flex: 1, minWidth: 0},
  radio: {
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: radius.full,
    borderColor: color.accentGrey,
  },
  radioOn: {borderColor: color.brandDeep},
  dot: {width: 12, height: 12, borderRadius: radius.full, backgroundColor: color.brandDeep},
});
