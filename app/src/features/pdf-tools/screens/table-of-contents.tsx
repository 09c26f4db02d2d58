/*
 * Starts the shared worker template with a translated title as the initial value, so the heading
 * follows the interface language from the beginning.
 */
import type { PdfTool } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { WorkerToolTemplate } from '../shell/WorkerToolTemplate'

/** Begins with a heading in the person's language. */
export default function TableOfContentsTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const title = t('pdfTools.table-of-contents.contents', 'Contents')
  return <WorkerToolTemplate tool={tool} startValues={{ title }} />
}
