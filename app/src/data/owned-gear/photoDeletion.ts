export const photoDeletionKind = 'gear-picture-delete'
