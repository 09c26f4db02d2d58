/*
 * Saves a folder template as a JSON file, reads one back in and deletes one with a way to undo it.
 * Reading reports its outcome in a toast and passes the new id to the caller, so read does not
 * hand failures on.
 */
import { deleteFolderTemplate, exportFolderTemplate, importFolderTemplate } from '@/core/data-management'
import type { FolderTemplate } from '@/data/records/folderTemplates'
import { useTranslation } from '@/i18n'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { showToast } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'

/** No template of 500 folders is longer; what is would only stop the page. */
const longestFile = 5_000_000

/** Templates leave this account and come in as files. */
export function useTemplateFiles(onImported: (id: string) => void) {
  const { t } = useTranslation()
  return {
    // The given name replaces the template's own in the content as well as in the file name, so
    // both agree.
    save: (template: FolderTemplate, name: string) =>
      saveFile(
        new Blob([exportFolderTemplate({ ...template, name })], { type: 'application/json' }),
        `${name}.json`,
      ),
    async read(file: File) {
      try {
        // The size is checked before text() loads the content into memory. The throw ends in the
        // catch below, so a file that is too long gets the same toast as one that cannot be
        // parsed.
        if (file.size > longestFile) throw new Error('too long')
        const { id, name } = importFolderTemplate(await file.text())
        onImported(id)
        showToast({
          type: 'success',
          message: t('dataManagement.templates.imported', '{name} imported', { name }),
        })
      } catch {
        showToast({
          type: 'error',
          code: 'INVALID_FORMAT',
          message: t(
            'dataManagement.templates.importFailed',
            'This file holds no folder template that can be used. It may have up to 500 folders in 12 levels.',
          ),
        })
      }
    },
    remove({ id, name }: FolderTemplate) {
      stepWithUndo(t('dataManagement.templates.deleted', '{name} deleted', { name }), () =>
        deleteFolderTemplate(id),
      )
    },
  }
}
