/**
 * What the build says of itself. There is no `getDrmSignal`: browsers give no identifier of the phone, and
 * requests then go without one.
 */
export const QMDeviceModule = {
  getConstants: () => ({
    distribution: import.meta.env.VITE_DISTRIBUTION,
    orgSlug: import.meta.env.VITE_ORG_SLUG,
    packageName: import.meta.env.VITE_PACKAGE_NAME,
  }),
};
