// biome-ignore-all lint/plugin/heldInMemory: places are the same for everybody.
import {useEffect, useState} from 'react';
import {ApiError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {findPlace, type Place, sortedPlaces} from './places';

/** Loaded lists, shared by all forms until the app is closed. */
const loadedLists = new Map<string, Place[]>();
const requests = new Map<string, Promise<Place[]>>();

/** A server without this list answers 404. With an empty list, the member types the name. */
function emptyWhenMissing(error: unknown): [] {
  if (error instanceof ApiError && error.status === 404) return [];
  throw error;
}

function loadPlaces(key: string, load: () => Promise<unknown>) {
  const running = requests.get(key);
  if (running) return running;
  const loading = load()
    .catch(emptyWhenMissing)
    .then(answer => {
      const places = sortedPlaces(answer);
      loadedLists.set(key, places);
      return places;
    })
    .finally(() => requests.delete(key));
  requests.set(key, loading);
  return loading;
}

export interface PlaceList {
  /** "idle" until the place above is chosen. */
  status: 'idle' | 'loading' | 'ok' | 'empty' | 'failed';
  places: Place[];
  retry: () => void;
}

/**
 * Returns one of the server's place lists, loaded once for all forms. `key` is null until the place above is
 * chosen.
 */
export function usePlaceList(key: string | null, load: () => Promise<unknown>): PlaceList {
  const [attempt, setAttempt] = useState(0);
  // The key says which list the request was for: a late response for one list must not count for another.
  const [ended, setEnded] = useState<{key: string; failed: boolean} | null>(null);

  useEffect(() => {
    if (key === null) return;
    // Another form may have loaded the list since this render.
    if (loadedLists.has(key)) return setEnded({key, failed: false});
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

  const places = (key !== null && loadedLists.get(key)) || [];
  const status = () => {
    if (key === null) return 'idle';
    if (loadedLists.has(key)) return places.length ? 'ok' : 'empty';
    return ended?.key === key && ended.failed ? 'failed' : 'loading';
  };
  return {status: status(), places, retry: () => setAttempt(attempt + 1)};
}

/**
 * Returns the list of counties. Call it early on a page that needs `listedCounty` later: that only looks into
 * a loaded list.
 */
export const useCounties = () => usePlaceList('counties', apiClient.getGeoCounties);

/** Returns a county's name as in the server's list, or unchanged while that isn't loaded. */
export const listedCounty = (name: string) =>
  findPlace(loadedLists.get('counties') ?? [], name)?.name ?? name;
