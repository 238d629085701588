import {identityTag} from '../../core/session/identityTag';
import {orgNameOf} from '../../core/session/organisationName';
import {isVerified, type UserProfile} from '../../core/session/UserProfile';
import {featureParts, type HomeTile} from '../../core/shell/featureParts';
import {useT} from '../../i18n';
import {Tile, TileGrid} from '../../ui';
import type {HomeLinks} from './useHomeLinks';
import '../texts/home';

interface TilesProps {
  user: UserProfile | null;
  electionsToVote: number | null;
  /** Messages and tickets together; null while not known. */
  unread: number | null;
  /** The appeal that "Give" opens; without one, a tile for receipts takes its place. */
  appealId: string | null;
  isRefreshing: boolean;
  onResults: () => void;
  links: HomeLinks;
}

export function Tiles({user, electionsToVote, unread, appealId, isRefreshing, onResults, links}: TilesProps) {
  const {t} = useT();
  const organisation = orgNameOf(user) ?? t('home.a11y.yourOrganisation');
  const isParty = user?.organization?.type === 'POLITICAL_PARTY';
  const tiles: HomeTile[] = [
    {
      label: t('nav.elections'),
      glyph: 'elections',
      badge: electionsToVote ?? 0,
      accessibilityLabel: electionsToVote
        ? t('home.a11y.electionsToVote', {count: electionsToVote})
        : undefined,
      onPress: links.elections,
    },
    {label: t('home.tile.results'), glyph: 'results', onPress: onResults},
    appealId
      ? {
          label: t('home.tile.give'),
          glyph: 'give',
          accessibilityLabel: isParty
            ? t('home.a11y.giveParty')
            : t('home.a11y.giveTo', {name: organisation}),
          onPress: () => links.give(appealId),
        }
      : {
          label: t('home.tile.receipts'),
          glyph: 'receipt',
          accessibilityLabel: t('home.a11y.yourReceipts'),
          onPress: links.receipts,
        },
    {
      label: t('nav.identity'),
      glyph: 'identity',
      accessibilityLabel: isVerified(user)
        ? t('home.a11y.identityVerified')
        : t('home.a11y.identityStatus', {status: identityTag(user?.kycStatus).label.toLowerCase()}),
      onPress: links.identity,
    },
    {label: t('home.tile.messages'), glyph: 'messages', badge: unread ?? 0, onPress: links.messages},
    {
      label: t('home.tile.help'),
      glyph: 'help',
      accessibilityLabel: t('home.a11y.help'),
      onPress: links.tickets,
    },
  ];
  // biome-ignore lint/correctness/useHookAtTopLevel: the list is complete before anything is shown, so the hooks are always called in the same order.
  const featureTiles = featureParts.homeTiles.map(useTile => useTile(isRefreshing));
  return (
    <TileGrid>
      {[...tiles, ...featureTiles].map(tile => tile && <Tile key={tile.label} {...tile} />)}
    </TileGrid>
  );
}
