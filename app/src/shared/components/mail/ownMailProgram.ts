import { openMailProgram } from '@/shared/services/openMailProgram'
import { saveFile } from '@/shared/utils/io/saveFile'

export interface WrittenMail {
  /** One or several addresses, parted by commas. */
  to: string
  subject: string
  text: string
}

/** Phones hand files over to the mail program; elsewhere people attach what was saved. */
export const canShareFiles = (files: readonly File[] | null | undefined): boolean =>
  !!files?.length && matchMedia('(pointer: coarse)').matches && !!navigator.canShare?.({ files: [...files] })

/** Hands a mail to the person's own program, which alone knows whether it was sent. Answers false if they gave up. */
export async function writeInOwnProgram(
  { to, subject, text }: WrittenMail,
  files: readonly File[],
): Promise<boolean> {
  if (canShareFiles(files)) {
    try {
      await navigator.share({ files: [...files], title: subject, text })
      return true
    } catch (error) {
      if ((error as Error).name === 'AbortError') return false
      throw error
    }
  }
  for (const file of files) {
    if ((await saveFile(file, file.name)).status === 'cancelled') return false
  }
  const content = `subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(text.replace(/\n/g, '\r\n'))}`
  const recipients = to.split(',').map((one) => one.trim())
  openMailProgram(`mailto:${recipients.map(encodeURIComponent).join(',')}?${content}`, recipients)
  return true
}
