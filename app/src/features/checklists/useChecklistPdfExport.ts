import { findProject } from '@/core/projects'
import type { PdfDocuments } from '@/data/pdf'
import { useTranslation } from '@/i18n'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'

/** Latin letters, digits, "-", "_" and blanks of a project's name. */
export const fileStem = (name: string | undefined): string =>
  (name ?? '').replace(/[^A-Za-z0-9\-_ ]/g, '').trim() || 'project'

/** Prints a checklist; a second press while it runs does nothing. */
export function useChecklistPdfExport(projectId: string, ending: 'prep-checklist' | 'checklist') {
  const { t, locale } = useTranslation()
  const { progress, exportPdf } = useDocumentExport()
  const isExporting = progress !== null
  return {
    isExporting,
    exportPdf: (content: Omit<PdfDocuments['checklist'], 'project'>) => {
      if (isExporting || !content.groups.length) return
      const name = findProject(projectId)?.name
      return exportPdf(
        'checklist',
        { ...content, project: name || 'Untitled' },
        `${fileStem(name)}-${ending}`,
        {
          language: locale,
          isBranded: true,
          failed: t('checklists.exportError', 'PDF export failed. Please try again.'),
        },
      )
    },
  }
}
