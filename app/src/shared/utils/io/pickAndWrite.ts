import { writeToHandle } from './writeToHandle'

interface SaveFilePickerOptions {
  suggestedName: string
  types: { description: string; accept: Record<string, string[]> }[]
}

declare global {
  interface Window {
    showSaveFilePicker?: (options: SaveFilePickerOptions) => Promise<FileSystemFileHandle>
  }
}

export const isAbort = (error: unknown): boolean =>
  typeof error === 'object' && error !== null && 'name' in error && error.name === 'AbortError'

/** Writes to the file that the user picks. Throws when the browser refuses the picker or the disk the file. */
export async function pickAndWrite(
  blob: Blob,
  suggestedName: string,
  file: { description: string; type: string; extension: string },
): Promise<'saved' | 'cancelled'> {
  const accept = { [file.type.split(';')[0] as string]: [file.extension] }
  let handle: FileSystemFileHandle | undefined
  try {
    handle = await window.showSaveFilePicker?.({
      suggestedName,
      types: [{ description: file.description, accept }],
    })
  } catch (error) {
    if (isAbort(error)) return 'cancelled'
    throw error
  }
  if (!handle) throw new Error('This browser has no save-file picker')
  try {
    await writeToHandle(handle, blob)
  } catch (error) {
    // An abort here is a full disk or a lost drive, never the user's choice.
    throw new Error('The picked file could not be written', { cause: error })
  }
  return 'saved'
}
