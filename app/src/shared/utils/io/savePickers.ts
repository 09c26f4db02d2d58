/*
 * Saves JSON or another blob through the save-file picker, and hands it to saveFile where the
 * picker is absent or fails. Both exported functions only fill in defaults for saveWithPicker,
 * which reports a failed picker unless told to be quiet.
 */
import { reportWarn } from '@/shared/services/logger'
import { pickAndWrite } from './pickAndWrite'
import { type SaveResult, saveFile } from './saveFile'

interface PickerOptions {
  /** What the picker calls this kind of file. */
  description?: string
  /** Keeps a refused picker out of the log. */
  quiet?: boolean
}

export function saveJsonWithPicker(
  json: string,
  fileName: string,
  { description = 'JSON File', quiet = false }: PickerOptions = {},
): Promise<SaveResult> {
  // The picker offers files by the type in `file`; the blob's own type counts only in saveFile's
  // fallback.
  return saveWithPicker(
    'saveJsonWithPicker',
    new Blob([json], { type: 'application/octet-stream' }),
    fileName,
    {
      file: { description, type: 'application/json', extension: '.json' },
      quiet,
    },
  )
}

export function saveBlobWithPicker(
  blob: Blob,
  fileName: string,
  {
    description = 'ZIP Archive',
    mimeType = 'application/zip',
    extension = '.zip',
    quiet = false,
  }: PickerOptions & { mimeType?: string; extension?: string } = {},
): Promise<SaveResult> {
  return saveWithPicker('saveBlobWithPicker', blob, fileName, {
    file: { description, type: mimeType, extension },
    quiet,
  })
}

async function saveWithPicker(
  source: string,
  blob: Blob,
  fileName: string,
  { file, quiet }: { file: { description: string; type: string; extension: string }; quiet: boolean },
): Promise<SaveResult> {
  if (window.showSaveFilePicker && !navigator.webdriver) {
    try {
      // A dismissed picker returns here as "cancelled" and never reaches the fallback, which would
      // save against the user's choice.
      return { status: await pickAndWrite(blob, fileName, file), method: 'file-picker' }
    } catch (error) {
      if (!quiet) {
        reportWarn({
          message: 'File System Access API failed, falling back to download link',
          error,
          source,
        })
      }
    }
  }
  // The file is saved without a picker: a second dialog would ask the same question again.
  return { ...(await saveFile(blob, fileName, { picker: false })), method: 'download' }
}
