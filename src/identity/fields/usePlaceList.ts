// biome-ignore-all lint/plugin/heldInMemory: places are the same for everybody.
import {useEffect, useState} from 'react';
import {ApiError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {findPlace, type Place, sortedPlaces} from './places';

/** Lists that have been loaded, for all forms until the app ends. */
const known = new Map<string, Place[]>();
const underWay = new Map<string, Promise<Place[]>>();

/** Who has no such list says so with a 404: there the member types the name. */
function emptyWhenMissing(error: unknown): [] {
  if (error instanceof ApiError && error.status === 404) return [];
  throw error;
}

function loadPlaces(key: string, load: () => Promise<unknown>) {
  const running = underWay.get(key);
  if (running) return running;
  const loading = load()
    .catch(emptyWhenMissing)
    .then(answer => {
      const places = sortedPlaces(answer);
      known.set(key, places);
      return places;
    })
    .finally(() => underWay.delete(key));
  underWay.set(key, loading);
  return loading;
}

export interface PlaceList {
  /** "idle" as long as the place above isn't known. */
  status: 'idle' | 'loading' | 'ok' | 'empty' | 'failed';
  places: Place[];
  retry: () => void;
}

/** One of the server's place lists, asked for once. Without a key there is nothing to list yet. */
export function usePlaceList(key: string | null, load: () => Promise<unknown>): PlaceList {
  const [attempt, setAttempt] = useState(0);
  // Which list a failure or an arrival belongs to: a late one says nothing about another list.
  const [ended, setEnded] = useState<{key: string; failed: boolean} | null>(null);

  useEffect(() => {
    if (key === null) return;
    // It may have come since this was drawn.
    if (known.has(key)) return setEnded({key, failed: false});
    let isWanted = true;
    setEnded(null);
    loadPlaces(key, load).then(
      () => isWanted && setEnded({key, failed: false}),
      () => isWanted && setEnded({key, failed: true}),
    );
    return () => {
      isWanted = false;
    };
  }, [key, attempt]);

  const places = (key !== null && known.get(key)) || [];
  const status = () => {
    if (key === null) return 'idle';
    if (known.has(key)) return places.length ? 'ok' : 'empty';
    return ended?.key === key && ended.failed ? 'failed' : 'loading';
  };
  return {status: status(), places, retry: () => setAttempt(attempt + 1)};
}

/** Every form begins with them. Who asks for them early has the county named as the server names it in time. */
export const useCounties = () => usePlaceList('counties', apiClient.getGeoCounties);

/** A county as the list writes it, once that has come. */
export const listedCounty = (name: string) => findPlace(known.get('counties') ?? [], name)?.name ?? name;
