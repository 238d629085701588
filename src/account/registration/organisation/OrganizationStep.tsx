import {type Translate, useT} from '../../../i18n';
import {ChoiceList, EmptyState, FailedState, Monogram, SearchBox, SkeletonCard} from '../../../ui';
import '../../texts/registration';
import type {NewMember} from '../useNewMember';
import {organizationsNamed, typeWords} from './PublicOrganization';
import type {Organizations} from './useOrganizations';

export const organizationView = ({organizations}: NewMember, t: Translate) => ({
  title: t('auth.reg.s1Title'),
  body: t('auth.reg.s1Body'),
  content: <OrganizationStep organizations={organizations} />,
  continueText: t('common.continue'),
  // The chosen organisation must be in view. Otherwise, a member who searches for another could join it by mistake.
  canContinue: organizationsFound(organizations).some(({id}) => id === organizations.chosen?.id),
});

const organizationsFound = ({organizations, search}: Organizations) =>
  organizationsNamed(organizations, search);

/** Asks which organisation the member joins. */
function OrganizationStep({organizations}: {organizations: Organizations}) {
  const {t} = useT();
  const {search, setSearch} = organizations;
  return (
    <>
      <SearchBox value={search} onChange={setSearch} placeholder={t('auth.reg.searchOrgs')} />
      <SearchResults organizations={organizations} />
    </>
  );
}

function SearchResults({organizations}: {organizations: Organizations}) {
  const {t} = useT();
  const {loading, hasFailed, reload, search, chosen, choose} = organizations;
  if (loading) return <SkeletonCard />;
  if (hasFailed) {
    return <FailedState title={t('auth.reg.orgsFailed')} body={t('common.offlineBody')} onRetry={reload} />;
  }
  const found = organizationsFound(organizations);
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
    <ChoiceList
      label={t('auth.reg.step.org')}
      choices={found.map(({id, name, type}) => ({
        value: id,
        label: name,
        line: typeWords(type, t),
        leading: <Monogram name={name} size={40} />,
      }))}
      value={chosen?.id ?? null}
      onChange={id => choose(found.find(organization => organization.id === id)!)}
    />
  );
}
