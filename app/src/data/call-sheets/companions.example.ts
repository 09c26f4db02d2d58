import { getCurrentUid } from '@/data/auth'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { Example } from '../companions'
import { uploadCallSheetToStorage } from './services/uploadCallSheet'

export const example: Example = async (project, text) => {
  const folder = getCurrentUid() ?? ''
  const url = await uploadCallSheetToStorage(
    new Blob(['%PDF-', text], { type: 'application/pdf' }),
    project.id,
    { folder, fileName: text },
  )
  return { callSheets: [{ id: 'sheet', published: { folder, fileName: text, url } } as unknown as CallSheet] }
}
