/**
 * The folder of all photos and recordings that show who a member is. Each verification session, for example, has its
 * own folder in it, so that its photos can be found and deleted without a list.
 */
export const IDENTITY_FOLDER = 'identity';
