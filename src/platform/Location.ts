export interface Position {
  latitude: number;
  longitude: number;
  accuracy: number | null;
  /** By the phone's own clock. */
  timestamp: number | null;
}

/** Returns the phone's position. Check the permission first: without it, the browser would ask the member. */
export const currentPosition = ({timeoutMs, maxAgeMs}: {timeoutMs: number; maxAgeMs: number}) =>
  new Promise<Position>((resolve, reject) => {
    if (!navigator.geolocation) return reject(new Error('This phone tells no place.'));
    navigator.geolocation.getCurrentPosition(
      ({coords: {latitude, longitude, accuracy}, timestamp}) =>
        resolve({latitude, longitude, accuracy, timestamp}),
      reject,
      {enableHighAccuracy: true, timeout: timeoutMs, maximumAge: maxAgeMs},
    );
  });
