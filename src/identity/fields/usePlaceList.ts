// biome-ignore-all lint/plugin/heldInMemory: the list of places is public, so a sign-out needn't clear it.
import {useEffect, useState} from 'react';
import {ApiError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {findPlace, type Place, sortedPlaces} from './places';

/** Loaded lists, shared by all forms until the app is closed. */
const loadedLists = new Map<string, Place[]>();
const requests = new Map<string, Promise<Place[]>>();

/**
 * Treats a list that the server doesn't offer as an empty one: the member then types the name. Any other error may be
 * gone at the next attempt, while an empty list would be kept until the app is closed.
 */
function emptyWhenMissing(error: unknown): [] {
  if (error instanceof ApiError && (error.status === 404 || error.code === 'module_required')) return [];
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
  /** "idle" while there is nothing to load: wards, for example, are listed only once a constituency is chosen. */
  status: 'idle' | 'loading' | 'ok' | 'empty' | 'failed';
  places: Place[];
  retry: () => void;
}

/**
 * Returns one of the server's place lists, loaded once for all forms. `key` names the list. For constituencies it is
 * null until the member has chosen a county, and for wards until she has chosen a constituency.
 */
export function usePlaceList(key: string | null, load: () => Promise<unknown>): PlaceList {
  const [attempt, setAttempt] = useState(0);
  // Right after `key` changes, this still holds the previous list's result.
  const [lastResult, setLastResult] = useState<{key: string; failed: boolean} | null>(null);

  useEffect(() => {
    if (key === null) return;
    // Another form may have loaded the list since this render.
    if (loadedLists.has(key)) return setLastResult({key, failed: false});
    let isWanted = true;
    setLastResult(null);
    loadPlaces(key, load).then(
      () => isWanted && setLastResult({key, failed: false}),
      () => isWanted && setLastResult({key, failed: true}),
    );
    return () => {
      isWanted = false;
    };
  }, [key, attempt]);

  const places = (key !== null && loadedLists.get(key)) || [];
  const status = () => {
    if (key === null) return 'idle';
    if (loadedLists.has(key)) return places.length ? 'ok' : 'empty';
    return lastResult?.key === key && lastResult.failed ? 'failed' : 'loading';
  };
  return {status: status(), places, retry: () => setAttempt(attempt + 1)};
}

/**
 * Returns the list of counties. A page that needs `listedCounty` later must call this early, because `listedCounty`
 * doesn't load the list.
 */
export const useCounties = () => usePlaceList('counties', apiClient.getGeoCounties);

/** Returns a county's name as the server's list spells it; unchanged if the list isn't loaded or lacks it. */
export const listedCounty = (name: string) =>
  findPlace(loadedLists.get('counties') ?? [], name)?.name ?? name;
