import { separateRecord } from '../recordKind'

/** Folders into which somebody sorts projects. */
export const projectFolders = separateRecord('projectFolders', { settingField: 'folders' })
