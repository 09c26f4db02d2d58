/*
 * Gets the finished prompt files out of the page in two ways. Sharing tries the phone's share
 * sheet and otherwise packs the files into one archive to download; sending posts them as JSON to
 * a server function. The two share no state, and they end differently: sharing reports how it
 * ended as a word, while sending either returns the answer or throws an error whose message can be
 * shown.
 */
import { fetchFunction } from '@/data/auth'
import { createArchive } from '@/shared/utils/io/createArchive'
import { isAbort } from '@/shared/utils/io/pickAndWrite'
import { saveFile } from '@/shared/utils/io/saveFile'
import { nowIso } from '@/shared/utils/plain'
import type { PromptFile } from './promptSheet'

/**
 * Android tablets usually leave "Mobile" out of their user agent, so they get the archive like a
 * computer.
 */
const isPhone = () => /iPhone|Android.+Mobile/i.test(navigator.userAgent)

/** Hands over the files through the phone's share sheet, else as one archive. */
export async function sharePromptFiles(
  files: readonly PromptFile[],
  zipName: string,
): Promise<'shared' | 'cancelled' | 'downloaded'> {
  // Browsers without canShare skip to the archive.
  if (isPhone() && navigator.canShare) {
    // The share sheet takes File objects, so each text is wrapped as one. canShare is then asked
    // about these very files, since a browser may share links but not files.
    const shared = files.map(({ content, filename }) => new File([content], filename, { type: 'text/plain' }))
    try {
      if (shared.length && navigator.canShare({ files: shared })) {
        await navigator.share({ files: shared, title: 'Lumbrisa' })
        return 'shared'
      }
    } catch (error) {
      // Closing the share sheet is a choice, so no download follows it. Another error falls
      // through to the archive, and the files still reach the user.
      if (isAbort(error)) return 'cancelled'
    }
  }
  // Reached on computers, when files can't be shared and after a failed share. The archive takes
  // bytes, hence the encoder.
  const archive = createArchive()
  const encoder = new TextEncoder()
  for (const { filename, content } of files) archive.add(filename, encoder.encode(content))
  await saveFile(archive.finish(), zipName, { picker: false })
  return 'downloaded'
}

interface PromptDelivery {
  directorName?: string
  episode?: string
  shootDate?: string
  generatedAt?: string
  turnstileToken?: string | undefined
  files: readonly Pick<PromptFile, 'filename' | 'content'>[]
}

/** Sends the files to the production; fails with a sentence for whoever sent them. */
export async function sendPromptFiles({ turnstileToken, files, ...sheet }: PromptDelivery): Promise<unknown> {
  // Missing fields become empty strings and the time of sending is filled in, so the body has the
  // same keys each time, except for the token, which is left out when it is falsy.
  const { directorName = '', episode = '', shootDate = '', generatedAt = nowIso() } = sheet
  const body = {
    directorName: String(directorName),
    episode: String(episode),
    shootDate: String(shootDate),
    generatedAt,
    ...(turnstileToken && { turnstileToken }),
    files: files.map(({ filename, content }) => ({ filename: String(filename), content: String(content) })),
  }
  // Collects the reason from either way of failing, a refusal by the server or a request that
  // broke off, so that one throw at the end serves both.
  let message = ''
  try {
    const response = await fetchFunction('lumbrisa-send', { body, timeout: 30_000 })
    // An answer that isn't JSON becomes null instead of an error of its own. With a good status
    // that still counts as sent and returns { ok: true }.
    const answer = await response.json().catch(() => null)
    if (response.ok) return answer ?? { ok: true }
    // Stays undefined when the answer has no error field; the throw below then falls back to its
    // own words.
    message = answer?.error
  } catch (error) {
    message = error instanceof Error ? error.message : ''
  }
  // Stands outside the try, so its own catch can't swallow it. A refusal with { error: "Too many
  // files" } throws "Too many files"; one with an empty body throws "send failed".
  throw new Error(message || 'send failed')
}
