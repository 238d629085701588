/** The version name of package.json, put in by the build. */
declare const __APP_VERSION__: string;
declare const __DEV__: boolean;

interface ImportMetaEnv {
  readonly VITE_API_BASE_URL?: string;
  readonly VITE_ML_BASE_URL?: string;
  readonly VITE_ADMIN_BASE_URL?: string;
  readonly VITE_WEB_ADDRESS?: string;
  readonly VITE_STORE_LISTING_URL?: string;
  readonly VITE_BUILD_NUMBER?: string;
}
