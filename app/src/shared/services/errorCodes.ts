/**
 * Failures that a person can do something about, each with the section of the guide that explains it. The comments are
 * its rows there. A code keeps its name for good: people search for it, and tell it to whoever helps them.
 */
export const errorCodes = {
  /** Only people with an account can do this. To do: sign in, then press the button again. */
  AUTH_REQUIRED: 'application-errors',
  /**
   * A newer Kelvora has saved your data, and this one can’t read it. Nothing is lost: you see the latest backup.
   * To do: press **Update**. With several windows open, close the others first.
   */
  UPDATE_REQUIRED: 'application-errors',
  /**
   * This device has no room left. What you typed is on the screen, but not saved yet. To do: keep the page open and
   * delete something else on the device, such as videos or downloads. Kelvora then saves by itself.
   */
  QUOTA_EXCEEDED: 'storage-errors',
  /**
   * The browser does not let Kelvora reach its data. To do: keep the page open for a minute, for saving goes on trying.
   * If **Reload now** is there, press it: your edits stay.
   */
  STORAGE_UNAVAILABLE: 'storage-errors',
  /** One record holds something that can’t be stored. All others are saved. To do: undo its last change. */
  RECORD_REFUSED: 'storage-errors',
  /** The backup file was not written. To do: make room on the device, then press **Save backup** again. */
  BACKUP_FAILED: 'storage-errors',
  /**
   * The backup was not read, and your data is as it was. To do: copy the file to this device, out of a cloud folder,
   * and choose it again.
   */
  RESTORE_FAILED: 'storage-errors',
  /** This needs the server, which did not answer. To do: try again with a better connection. */
  OFFLINE: 'sync-errors',
  /**
   * The device could not make the PDF, mostly for want of memory. To do: close other windows, reload the page, and
   * export again.
   */
  PDF_GENERATION_FAILED: 'pdf-export-errors',
  /** The file was made, but not saved. To do: allow downloads for this page in your browser, then try again. */
  FILE_NOT_SAVED: 'importexport-errors',
  /** The file is not of the kind that is read here, or it is damaged. To do: save it anew where it came from. */
  INVALID_FORMAT: 'importexport-errors',
} as const

export type ErrorCode = keyof typeof errorCodes

export const addressOfError = (code: ErrorCode): string =>
  `/documentation/user/error_codes#${errorCodes[code]}`
