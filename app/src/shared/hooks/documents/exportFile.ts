import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { saveFile } from '@/shared/utils/io/saveFile'

/** A warning about what was exported has this topic, too: it takes the place of the confirmation. */
export const exportTopic = 'export'

export const sayExported = (message = translate('common.exportComplete', 'Export complete')) =>
  showToast({ type: 'success', message, topic: exportTopic })

/** Hands over a file that somebody exports, and says so once they have it. Answers whether they have. */
export async function exportFile(file: Blob, name: string): Promise<boolean> {
  const { status } = await saveFile(file, name)
  if (status === 'saved') sayExported()
  return status === 'saved'
}
