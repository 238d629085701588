import {useEffect} from 'react';
import {tr} from '../../i18n';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {color} from '../../ui';
import {apiClient} from '../api/apiClient';
import {buildConstant} from '../build/buildConstants';
import {API_BASE_URL} from '../build/config';
import {type AnyRecord, asRecord, asText} from '../readers';
import {createStoreUntil} from '../session/createStoreUntil';

/** The look and name of the organisation for which this app was built. */
export interface Brand {
  slug: string;
  organizationId: string | null;
  type: string | null;
  name: string;
  shortName: string;
  logoUrl: string | null;
  primary: string;
  accent: string;
  onPrimary: string;
}

interface Organisation {
  id: string;
  name: string;
  type: string;
}

const STORED_BRAND = 'qm.brand.v1';
const SITE_TIMEOUT_MS = 10_000;
const defaultColours = {primary: color.brand, accent: color.orgAccent, onPrimary: color.ink};

const useBrandStore = createStoreUntil<{brand: Brand | null}>('appEnds')(() => ({brand: null}));
let loading: Promise<Brand | null> | null = null;

export function brandSlug(): string | null {
  const slug = buildConstant('orgSlug');
  return typeof slug === 'string' && /^[a-z0-9]([a-z0-9-]{0,61}[a-z0-9])?$/.test(slug) ? slug : null;
}

export const isBrandedBuild = () => brandSlug() !== null;

export function appPackageName(): string | null {
  const name = buildConstant('packageName');
  return typeof name === 'string' && name ? name : null;
}

export const currentBrand = () => useBrandStore.getState().brand;

const textOr = <Fallback>(value: unknown, fallback: Fallback) =>
  typeof value === 'string' ? value : fallback;

function logoAddress(value: unknown): string | null {
  const address = textOr(value, '').trim();
  if (/^https:\/\//i.test(address)) return address;
  return /^\/(?!\/)/.test(address) ? API_BASE_URL + address : null;
}

/** Reads the brand from an organisation's public site record, or null if the record is another organisation's. */
export function readBrand(answer: unknown, slug: string): Brand | null {
  const site = asRecord(answer);
  if (site.slug !== slug) return null;
  return {
    ...brandOf(site, site.whiteLabel ? asRecord(site.theme) : {}, slug),
    logoUrl: logoAddress(site.logoUrl),
  };
}

function brandOf(site: AnyRecord, theme: AnyRecord, slug: string): Brand {
  const name = asText(site.name) || slug;
  return {
    slug,
    organizationId: textOr(site.organizationId, null),
    type: textOr(site.type, null),
    name,
    shortName: asText(site.shortName) || name,
    logoUrl: textOr(site.logoUrl, null),
    primary: textOr(theme.primary, defaultColours.primary),
    accent: textOr(theme.accent, defaultColours.accent),
    onPrimary: textOr(theme.onPrimary, defaultColours.onPrimary),
  };
}

async function readStored(slug: string) {
  const stored = asRecord(await AsyncStorage.getItem(STORED_BRAND));
  if (stored.slug === slug && !currentBrand()) useBrandStore.setState({brand: brandOf(stored, stored, slug)});
}

async function readSite(slug: string) {
  const path = `/public/org-sites/${encodeURIComponent(slug)}`;
  const brand = readBrand(await apiClient.call('GET', path, undefined, {timeoutMs: SITE_TIMEOUT_MS}), slug);
  if (!brand) return;
  useBrandStore.setState({brand});
  await AsyncStorage.setItem(STORED_BRAND, JSON.stringify(brand));
}

/** Loads the brand. If the server can't be reached, this is the stored one; in a build without a brand, null. */
export function loadBrand(): Promise<Brand | null> {
  const slug = brandSlug();
  if (!slug) return Promise.resolve(null);
  loading ??= (async () => {
    await readStored(slug).catch(() => {});
    await readSite(slug).catch(() => {});
    loading = null;
    return currentBrand();
  })();
  return loading;
}

export function useBrand(): Brand | null {
  useEffect(() => void loadBrand(), []);
  return useBrandStore(({brand}) => brand);
}

/**
 * Returns a list with the only organisation that can be joined in a branded build, empty while it isn't known. Returns
 * null if the member may choose.
 */
export function lockedOrganization<Listed extends {id: string}>(
  organizations: Listed[],
): (Listed | Organisation)[] | null {
  if (!isBrandedBuild()) return null;
  const brand = currentBrand();
  if (!brand?.organizationId) return [];
  const {organizationId: id, name, type} = brand;
  return [organizations.find(listed => listed.id === id) ?? {id, name, type: type ?? 'POLITICAL_PARTY'}];
}

export const poweredByLine = () => (isBrandedBuild() ? tr('nav.poweredBy') : null);
