import {useEffect, useState} from 'react';
import {messageOf} from '../../../core/api/ApiError';
import {apiClient} from '../../../core/api/apiClient';
import {isBrandedBuild, loadBrand, lockedOrganization} from '../../../core/organisation/brand';
import {useRemote} from '../../../core/requests/useRemote';
import {type PublicOrganization, readOrganization} from './PublicOrganization';

async function loadOrganizations() {
  const isBranded = isBrandedBuild();
  try {
    if (isBranded) await loadBrand();
    // An app built for one organisation doesn't need the list.
    const listed = await apiClient.getPublicOrganizations().catch(error => {
      if (isBranded) return [];
      throw error;
    });
    const organizations = listed.map(readOrganization);
    const locked = lockedOrganization(organizations);
    if (locked?.length === 0) throw new Error('The organisation of this app could not be read');
    return {organizations: locked ?? organizations, isLocked: locked !== null};
  } catch (error) {
    console.warn('Failed to load organizations:', messageOf(error, ''));
    throw error;
  }
}

/** Returns the organisations that a new member can join, and the one that she has chosen. */
export function useOrganizations() {
  const {data, error, loading, reload} = useRemote(loadOrganizations);
  const [chosen, choose] = useState<PublicOrganization | null>(null);
  const [search, setSearch] = useState('');
  useEffect(() => {
    void reload();
  }, [reload]);
  return {
    organizations: data?.organizations ?? [],
    hasFailed: error !== null,
    loading,
    reload,
    search,
    setSearch,
    chosen: chosen ?? (data?.isLocked ? data.organizations[0]! : null),
    choose,
  };
}

export type Organizations = ReturnType<typeof useOrganizations>;
