/*
 * Saves the JSON of a rule or preset as a file and tells the user if that fails.
 */
import { translate } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { saveFile } from '@/shared/utils/io/saveFile'

/** Hands an exchange file to the user, named after what it holds. */
export async function saveRuleFile(kind: 'preset' | 'rule', name: string, json: string): Promise<void> {
  // The kind stands in the file name, so a rule begins with "auto-gear-rule-" and a preset with
  // "auto-gear-preset-".
  const fileName = `auto-gear-${kind}-${toSafeFileName(name, kind)}.json`
  try {
    await saveFile(new Blob([json], { type: 'application/json' }), fileName)
  } catch (error) {
    // The error ends here: it is logged and shown, and the promise still resolves, so a caller
    // cannot tell a failed save from a successful one.
    reportError({ message: `"${fileName}" could not be saved`, error, source: 'saveRuleFile' })
    showToast({
      type: 'error',
      message: translate('ui.download.failed', '{name} was not saved. Try again.', { name: fileName }),
    })
  }
}
