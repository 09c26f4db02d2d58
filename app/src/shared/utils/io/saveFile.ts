/*
 * Tries the ways of handing over a file in a fixed order: the phone shell alone where there is
 * one, else the save-file picker, then the share sheet on touch devices, and last a download link.
 * A cancelled picker or sheet ends the search, while other failures in the browser lead to the
 * next way. The phone way writes the file to the cache first, because its sheet is given an
 * address and not a blob.
 */
import { isNativePlatform, loadPlugin } from '@/shared/services/native'
import { toSafeFileName } from './fileName'
import { isAbort, pickAndWrite } from './pickAndWrite'
import { readBlobAsDataUrl } from './readBlobAsDataUrl'

export interface SaveResult {
  /**
   * For "anchor", "saved" means that the link was clicked; the browser doesn't report how the
   * download ends.
   */
  status: 'saved' | 'cancelled'
  /** How the file left the application. */
  method: 'native-share' | 'file-system-access' | 'web-share' | 'anchor' | 'file-picker' | 'download'
  /** Address of the written file, in the phone shell only. */
  uri?: string
}

/** What the phone shell's sheet says of the file. */
interface ShareWords {
  title: string
  text?: string
}

/** Hands a file to the user the best way this device has. Only the phone shell's way can throw. */
export async function saveFile(
  blob: Blob,
  fileName: string,
  { picker = true, words }: { picker?: boolean; words?: ShareWords } = {},
): Promise<SaveResult> {
  if (isNativePlatform()) return shareFromPhone(blob, fileName, words)
  const type = blob.type || 'application/octet-stream'

  if (picker && window.isSecureContext && window.showSaveFilePicker) {
    try {
      const extension = `.${fileName.split('.').pop()}`
      const status = await pickAndWrite(blob, fileName, { description: 'Document', type, extension })
      return { status, method: 'file-system-access' }
    } catch {
      // The next way needs no picker.
    }
  }

  if (window.matchMedia?.('(pointer: coarse)').matches && navigator.canShare) {
    try {
      const shared = { files: [new File([blob], fileName, { type })], title: fileName }
      if (navigator.canShare(shared)) {
        await navigator.share(shared)
        return { status: 'saved', method: 'web-share' }
      }
    } catch (error) {
      if (isAbort(error)) return { status: 'cancelled', method: 'web-share' }
    }
  }

  const address = URL.createObjectURL(blob)
  const link = document.createElement('a')
  link.href = address
  link.download = fileName
  link.hidden = true
  document.body.append(link)
  link.click()
  link.remove()
  // The browser may still be reading from the address after the click, so it is not revoked at
  // once.
  setTimeout(() => URL.revokeObjectURL(address), 1000)
  return { status: 'saved', method: 'anchor' }
}

interface FilesystemPlugin {
  writeFile: (options: { path: string; data: string; directory: string }) => Promise<{ uri: string }>
}
interface SharePlugin {
  share: (options: { title: string; text?: string; url: string; dialogTitle: string }) => Promise<unknown>
}

async function shareFromPhone(blob: Blob, fileName: string, words?: ShareWords): Promise<SaveResult> {
  // Both plugins are asked for before anything is written, so a missing sheet leaves no file in
  // the cache.
  const files = await loadPlugin<FilesystemPlugin>('Filesystem')
  const sheet = await loadPlugin<SharePlugin>('Share')
  if (!files || !sheet) throw new Error('This device offers no way to save files')
  const path = toSafeFileName(fileName)
  const { uri } = await files.writeFile({ path, data: await toBase64(blob), directory: 'CACHE' })
  try {
    // Order matters: `words` may replace the title, but not the address. Without words, "a.json"
    // gets the dialog title "Save a.json".
    await sheet.share({ dialogTitle: words?.title ?? `Save ${path}`, title: path, ...words, url: uri })
    return { status: 'saved', method: 'native-share', uri }
  } catch (error) {
    if (isAbort(error) || /cancel/i.test(error instanceof Error ? error.message : String(error)))
      return { status: 'cancelled', method: 'native-share', uri }
    throw error
  }
}

/**
 * Cuts the data URL after its first comma: "data:application/json;base64,e30=" becomes "e30=".
 */
const toBase64 = async (blob: Blob) => (await readBlobAsDataUrl(blob)).replace(/^[^,]*,/, '')
