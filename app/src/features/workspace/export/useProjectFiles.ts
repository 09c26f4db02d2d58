/*
 * Saves a project's gear list as a CSV table, or its backup as a ZIP, and tells the outcome in a
 * toast. Both ways go through `save`, which runs the writing and turns its answer into a message.
 * The project is looked up at the moment of saving, so the table has its current state and not
 * that of the last render.
 */
import { findProject } from '@/core/projects'
import { exportGearListCsv } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useStorageActionsContext } from '@/shared/contexts/appContexts'
import { useToast } from '@/shared/contexts/ToastContext'
import { reportError } from '@/shared/services/logger'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { saveFile } from '@/shared/utils/io/saveFile'
import { useExportSources } from './useExportSources'

/** The files that a project gives without asking anything, each with a word about how it went. */
export function useProjectFiles(projectId: string) {
  const { t, locale } = useTranslation()
  const toast = useToast()
  const { exportProjectBackupAsZip } = useStorageActionsContext()
  const { fileNameOf, forTable } = useExportSources()

  // A truthy answer from `write` brings the success toast, a falsy one brings none, and a throw is
  // reported and shown as an error. The error ends here, so callers don't have to catch it.
  const save = async (what: string, saved: string, write: () => Promise<unknown>) => {
    try {
      if (await write()) toast.success(saved)
    } catch (error) {
      reportError({ message: `The ${what} of a project was not saved`, error, source: 'useProjectFiles' })
      toast.error(t('workspace.notSaved', 'The file was not saved. Try again.'), { code: 'FILE_NOT_SAVED' })
    }
  }

  return {
    saveTable: ({ withPrices = false } = {}) =>
      save('table', t('workspace.tableSaved', 'Gear list saved as a table'), async () => {
        const project = findProject(projectId)
        // A project that no longer exists ends without a toast.
        if (!project) return false
        const file = csvBlob(exportGearListCsv(forTable(project, { withPrices }), locale))
        // Nobody shall mail the one with prices by mistake.
        const name = [fileNameOf(project), withPrices && t('workspace.menu.pricesFile', 'prices')]
        // `filter(Boolean)` drops the `false` that stands in the list without prices: "Film"
        // becomes "Film.csv", or "Film_prices.csv" with them. Any status other than "saved" stays
        // silent.
        return (await saveFile(file, `${name.filter(Boolean).join('_')}.csv`)).status === 'saved'
      }),
    saveBackup: () =>
      save('backup', t('workspace.backupSaved', 'Backup of this project saved'), () =>
        exportProjectBackupAsZip(projectId),
      ),
  }
}
