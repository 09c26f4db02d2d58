/*
 * Drives saveFile and the picker helpers through the ways a file can leave: picked file, share
 * sheet, phone shell and download link. Faked browser functions stand for the device, and which of
 * them exist decides the way taken. The link's click is replaced by one that notes the file name
 * in `clicked`, so an empty list proves that no download took place. Pickers and share functions
 * are set on the real globals and have to be taken off again.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { saveFile } from './saveFile'
import { saveBlobWithPicker, saveJsonWithPicker } from './savePickers'

const file = new Blob(['{}'], { type: 'application/json' })
const abort = new DOMException('The user aborted a request.', 'AbortError')
const clicked: string[] = []

beforeEach(() => {
  clicked.length = 0
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    clicked.push(this.download)
  })
  // Without a secure context saveFile would pass over the picker and go on to the link.
  vi.stubGlobal('isSecureContext', true)
  vi.spyOn(navigator, 'webdriver', 'get').mockReturnValue(false)
})
// The picker is assigned directly to the window, and one left behind would send the share-sheet
// test to the file system.
afterEach(() => {
  delete window.showSaveFilePicker
})

/** A picker whose file takes what is written, or fails with `failure`. */
function pickerWith(written: unknown[], failure?: Error) {
  const target = {
    write: async (data: unknown) => {
      if (failure) throw failure
      written.push(data)
    },
    close: async () => {},
    abort: async () => {},
  }
  window.showSaveFilePicker = vi.fn(async () => ({ createWritable: async () => target }) as never)
}

describe('saveFile', () => {
  it('writes to the picked file; a dismissed picker writes nothing', async () => {
    const written: unknown[] = []
    pickerWith(written)
    expect(await saveFile(file, 'a.json')).toEqual({ status: 'saved', method: 'file-system-access' })
    expect(written).toEqual([file])
    window.showSaveFilePicker = () => Promise.reject(abort)
    expect(await saveFile(file, 'a.json')).toEqual({ status: 'cancelled', method: 'file-system-access' })
    expect(clicked).toEqual([])
  })

  // The write fails under the name of an abort. pickAndWrite wraps it in a plain Error, so
  // saveFile goes on to the link instead of answering "cancelled".
  it('downloads where the picker is refused or the picked disk is full', async () => {
    pickerWith([], new DOMException('disk full', 'AbortError'))
    expect(await saveFile(file, 'a.json')).toEqual({ status: 'saved', method: 'anchor' })
    expect(clicked).toEqual(['a.json'])
  })

  it('offers the share sheet on touch devices', async () => {
    vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: true } as MediaQueryList)
    const share = vi
      .fn<(data: ShareData) => Promise<void>>()
      .mockResolvedValueOnce()
      .mockRejectedValueOnce(abort)
    Object.assign(navigator, { canShare: () => true, share })
    expect(await saveFile(file, 'a.json')).toEqual({ status: 'saved', method: 'web-share' })
    expect(share.mock.calls[0]?.[0].files?.[0]).toMatchObject({ name: 'a.json', type: 'application/json' })
    expect(await saveFile(file, 'a.json')).toEqual({ status: 'cancelled', method: 'web-share' })
    // saveFile asks whether canShare exists, so undefined is enough to close this way for later
    // tests.
    Object.assign(navigator, { canShare: undefined })
  })

  it('hands the file to the share sheet of the phone shell', async () => {
    const writeFile = vi.fn(async () => ({ uri: 'file://cache/a.json' }))
    const share = vi.fn().mockResolvedValueOnce({}).mockRejectedValueOnce(new Error('Share canceled'))
    vi.stubGlobal('kvrPhoneShell', {
      isNativePlatform: () => true,
      Plugins: { Filesystem: { writeFile }, Share: { share } },
    })
    const saved = { status: 'saved', method: 'native-share', uri: 'file://cache/a.json' }
    // The folder part is dropped before writing, so the cache gets "a.json".
    expect(await saveFile(file, '../a.json')).toEqual(saved)
    expect(writeFile).toHaveBeenCalledWith({ path: 'a.json', data: btoa('{}'), directory: 'CACHE' })
    // This error isn't named AbortError; its message alone, matched by /cancel/i, makes it a
    // cancelled save.
    expect(await saveFile(file, 'a.json')).toEqual({ ...saved, status: 'cancelled' })
    share.mockRejectedValueOnce(new Error('No app'))
    await expect(saveFile(file, 'a.json')).rejects.toThrow('No app')
  })
})

describe('the picker helpers', () => {
  it('never ask twice and tell a cancelled save as such', async () => {
    window.showSaveFilePicker = vi.fn(() => Promise.reject(new TypeError('refused')))
    expect(await saveJsonWithPicker('{}', 'a.json')).toEqual({ status: 'saved', method: 'download' })
    // The fallback calls saveFile with `picker: false`; without that, this count would be 2.
    expect(window.showSaveFilePicker).toHaveBeenCalledTimes(1)
    window.showSaveFilePicker = () => Promise.reject(abort)
    expect(await saveBlobWithPicker(file, 'a.zip')).toEqual({ status: 'cancelled', method: 'file-picker' })
    // The one name comes from the refused picker above; the cancelled save added none.
    expect(clicked).toEqual(['a.json'])
  })

  it('open no picker under automation', async () => {
    pickerWith([])
    vi.spyOn(navigator, 'webdriver', 'get').mockReturnValue(true)
    expect(await saveJsonWithPicker('{}', 'a.json')).toEqual({ status: 'saved', method: 'download' })
    expect(window.showSaveFilePicker).not.toHaveBeenCalled()
  })
})
