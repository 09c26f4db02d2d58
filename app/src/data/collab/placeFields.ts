/** Where each member keeps a shared project: no part of what they share. */
export const placeFields = [
  'folderId',
  'sortOrder',
  'slug',
  'archived',
  'deletedAt',
  'reminderSettings',
] as const
