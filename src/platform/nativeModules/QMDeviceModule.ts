/**
 * The settings with which the app was built. There is no `getDrmSignal`: browsers give no identifier of the phone, so
 * requests are sent without one.
 */
export const QMDeviceModule = {
  getConstants: () => ({
    distribution: import.meta.env.VITE_DISTRIBUTION,
    orgSlug: import.meta.env.VITE_ORG_SLUG,
    packageName: import.meta.env.VITE_PACKAGE_NAME,
  }),
};
