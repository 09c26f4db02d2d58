import { translate } from '@/i18n'
import type { BackupSource } from './deviceBackups'
import type { ImportWarning } from './importBackup'

export type StorageWarning =
  | ImportWarning
  | 'filesNotFetched'
  | 'noDeviceBackup'
  | 'restoreFailed'
  | 'restoreNeedsRoom'
  | 'databaseUnreadable'
  | 'nothingReadable'
  | 'partsUnreadable'

const english: Record<BackupSource | StorageWarning, string> = {
  deviceBackupLatest: 'Latest backup on this device',
  deviceBackupPrevious: 'Previous backup on this device',
  deviceBackup: 'Project backup on this device',
  deviceBackupBeforeImport: 'Copy from before an import',
  deviceBackupBeforeRestore: 'Copy from before a restore',
  legacyLocalBackup: 'Backup of an older version',
  noDeviceBackup: 'There is no backup on this device yet.',
  importInvalid: 'This file is not a Kelvora backup, or it is damaged. Your data is as it was.',
  importAccountExport:
    'This file shows what the server has about you. It can’t be read in again: only a backup can. Your data is as it was.',
  importValidationFailed: 'Parts of this backup cannot be read. Your data is as it was.',
  importNewerVersion:
    'This backup was made with a newer version of Kelvora. Update, then import it again. Your data is as it was.',
  settingsNotTaken:
    'The folders and auto-gear settings of this backup could not be taken over. Everything else is there.',
  filesNotTaken:
    'Some pictures of this backup could not be saved on this device. Free some space, then import it again. Everything else is there.',
  filesNotFetched:
    'Some pictures or receipts are missing in the file: they are not on this device, and could not be fetched.',
  recordsNotTaken: 'Some entries of this backup are damaged and were left out. Everything else is there.',
  restoreFailed: 'The backup could not be saved on this device. Your data is as it was.',
  restoreNeedsRoom:
    'Nothing was restored: this device has no room for a copy of your data as it is now. Free some space, then try again.',
  safetyCopyMissing: 'Your data was not copied before the change, because this device has no room for it.',
  databaseUnreadable:
    'The data on this device could not be read. You see the latest backup; changes since then may be missing.',
  nothingReadable:
    'The data on this device could not be read, and there is no backup of it here. Reload the page to try again.',
  partsUnreadable:
    'Parts of your data could not be read and were set aside. An automatic backup under Settings may still have them.',
}

/** The words for a backup's source or a warning of the storage service, in the current language. */
export const storageText = (key: BackupSource | StorageWarning): string =>
  translate(`storage.${key}`, english[key])
