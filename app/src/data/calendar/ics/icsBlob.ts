import { toIcsFile } from '@common/calendar/writeIcs'

export const icsBlob = (text: string): Blob =>
  new Blob([toIcsFile(text)], { type: 'text/calendar;charset=utf-8' })
