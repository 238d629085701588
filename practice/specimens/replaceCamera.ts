/**
 * Makes this page get the stream of `open` when it asks for a camera, as if the member had allowed it. Returns the
 * function that brings the real camera back. Microphones stay as they are.
 */
export function replaceCamera(open: () => MediaStream | Promise<MediaStream>): () => void {
  const {mediaDevices, permissions} = navigator;
  const real = {
    getUserMedia: mediaDevices.getUserMedia.bind(mediaDevices),
    query: permissions.query.bind(permissions),
  };
  const camera = {kind: 'videoinput', deviceId: 'specimen', label: 'Specimen'} as MediaDeviceInfo;
  const granted = Object.assign(new EventTarget(), {state: 'granted', name: 'camera', onchange: null});
  const standIns = {
    getUserMedia: async (wanted: MediaStreamConstraints) =>
      wanted.video ? open() : real.getUserMedia(wanted),
    enumerateDevices: async () => [camera],
  };
  // These properties hide the browser's own methods until they are deleted.
  Object.assign(mediaDevices, standIns);
  Object.assign(permissions, {
    query: async (asked: PermissionDescriptor) =>
      (asked.name as string) === 'camera' ? granted : real.query(asked),
  });
  return () => {
    for (const name of Object.keys(standIns)) Reflect.deleteProperty(mediaDevices, name);
    Reflect.deleteProperty(permissions, 'query');
  };
}
