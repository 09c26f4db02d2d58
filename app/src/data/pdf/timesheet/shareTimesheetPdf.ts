import { isNativePlatform } from '@/shared/services/native'
import { saveFile } from '@/shared/utils/io/saveFile'

interface ShareOptions {
  blob: Blob
  filename: string
  subject: string
  body: string
  recipient?: string
  /** Tells to attach the file by hand; "{filename}" stands for its name. */
  manualAttachHint?: string
}

export type ShareResult =
  | { method: 'native'; cancelled?: true }
  | { method: 'web-share'; cancelled?: true }
  | { method: 'mailto-fallback' }

/** Hands the paper on: by the device's own sheet, or as a download beside a mail that asks to attach it. */
export async function shareTimesheetPdf({
  blob,
  filename,
  subject,
  body,
  recipient = '',
  manualAttachHint,
}: ShareOptions): Promise<ShareResult> {
  if (isNativePlatform()) {
    const { status } = await saveFile(blob, filename, { words: { title: subject, text: body } })
    return { method: 'native', ...(status === 'cancelled' && { cancelled: true }) }
  }
  const file = new File([blob], filename, { type: blob.type || 'application/pdf' })
  if (navigator.canShare?.({ files: [file] })) {
    try {
      await navigator.share({ files: [file], title: subject, text: body })
      return { method: 'web-share' }
    } catch (error) {
      // Whoever closes the sheet wants no mail either.
      if (error instanceof DOMException && error.name === 'AbortError')
        return { method: 'web-share', cancelled: true }
    }
  }
  await saveFile(blob, filename, { picker: false })
  const hint = manualAttachHint
    ? manualAttachHint.replaceAll('{filename}', filename)
    : `\n\n(The PDF was just downloaded as ${filename} — please attach it to this email.)`
  const query = `subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(body + hint)}`
  window.location.href = `mailto:${encodeURIComponent(recipient)}?${query}`
  return { method: 'mailto-fallback' }
}
