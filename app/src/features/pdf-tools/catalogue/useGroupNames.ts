import type { ToolGroup } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'

export function useGroupNames(): Record<ToolGroup, string> {
  const { t } = useTranslation()
  return {
    organize: t('pdfTools.groups.organize', 'Organize'),
    edit: t('pdfTools.groups.edit', 'Edit'),
    toPdf: t('pdfTools.groups.toPdf', 'Convert to PDF'),
    fromPdf: t('pdfTools.groups.fromPdf', 'Convert from PDF'),
    optimize: t('pdfTools.groups.optimize', 'Optimize'),
    secure: t('pdfTools.groups.secure', 'Secure'),
    metadata: t('pdfTools.groups.metadata', 'Metadata'),
  }
}
