/** The version name of package.json. */
declare const __APP_VERSION__: string;
declare const __DEV__: boolean;

interface ImportMetaEnv {
  readonly VITE_API_BASE_URL?: string;
  readonly VITE_ML_BASE_URL?: string;
  readonly VITE_ADMIN_BASE_URL?: string;
  readonly VITE_WEB_ADDRESS?: string;
  readonly VITE_REGULATOR_NAME?: string;
  readonly VITE_REGULATOR_WEB_ADDRESS?: string;
  readonly VITE_STORE_LISTING_URL?: string;
  /** The web client's configuration of the push service, as JSON, and the public key of its web messages. */
  readonly VITE_PUSH_SERVICE?: string;
  readonly VITE_PUSH_KEY?: string;
  /** "play" for the build that the app store distributes. */
  readonly VITE_DISTRIBUTION?: string;
  /** The slug of the organisation for which this build is made. */
  readonly VITE_ORG_SLUG?: string;
  readonly VITE_PACKAGE_NAME?: string;
}
