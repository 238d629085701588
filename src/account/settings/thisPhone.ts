import {useEffect, useState} from 'react';
import {APP_VERSION, APP_VERSION_CODE} from '../../core/build/config';
import {capitalised} from '../../i18n/humaniseCode';
import {DeviceInfo} from '../../platform/DeviceInfo';

const knownText = (text: string | null | undefined) => (text && text !== 'unknown' ? text : null);

export function installedVersion() {
  return {
    name: knownText(DeviceInfo.getVersion()) ?? APP_VERSION,
    code: knownText(DeviceInfo.getBuildNumber()) ?? String(APP_VERSION_CODE),
  };
}

/** Returns a name such as "Samsung SM-A515F", or "Nokia 5.4" where the model already names the maker. */
export function phoneName(model: string | null | undefined, brand: string | null | undefined) {
  const knownBrand = knownText(brand);
  const maker = knownBrand && capitalised(knownBrand);
  const modelName = knownText(model);
  if (!modelName) return maker;
  return maker && !modelName.toLowerCase().startsWith(maker.toLowerCase())
    ? `${maker} ${modelName}`
    : modelName;
}

/** Returns the name of this phone, or null while it isn't known. */
export function useThisPhone(): string | null {
  const [name, setName] = useState<string | null>(null);
  useEffect(() => {
    let isMounted = true;
    DeviceInfo.getModel().then(
      model => isMounted && setName(phoneName(model, DeviceInfo.getBrand())),
      () => {},
    );
    return () => {
      isMounted = false;
    };
  }, []);
  return name;
}
