/*
 * Wraps a finished file as a successful tool result: the bytes are put in a new Blob with the MIME
 * type that belongs to the ending, and the same ending completes the file name.
 */
import { toSafeFileName } from '@/shared/utils/io/fileName'
import type { ProcessorOutput, ResultFacts } from '../toolOutput'

const officeTypes = {
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
} as const

export const officeOutput = (
  file: Blob,
  name: string,
  ending: keyof typeof officeTypes,
  metadata?: ResultFacts,
): ProcessorOutput => ({
  success: true,
  result: new Blob([file], { type: officeTypes[ending] }),
  filename: toSafeFileName(`${name}.${ending}`),
  metadata,
})
