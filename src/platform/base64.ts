export const toBase64 = (bytes: ArrayBuffer) => btoa(String.fromCharCode(...new Uint8Array(bytes)));

export const fromBase64 = (text: string) => Uint8Array.from(atob(text), character => character.charCodeAt(0));
