import { separateRecord } from '../recordKind'

export const projectFolders = separateRecord('projectFolders', { settingField: 'folders' })
