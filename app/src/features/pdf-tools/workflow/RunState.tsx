/*
 * Shows the state of the workflow run that `useWorkflowRun` reports. A waiting file comes first,
 * with a button that leads to its tool; otherwise an error is explained, with a tool to put in
 * front if one helps. With neither, nothing is rendered.
 */
import { useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { findHelper, useToolErrorText } from '../shell/toolErrors'
import { closeOutcome, useWorkflowRun, waitingAddress } from './workflowRun'

/** Says that a workflow waits for somebody, or why it has stopped. */
export function RunState() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const errorText = useToolErrorText()
  const { waiting, error } = useWorkflowRun()
  if (waiting) {
    return (
      <Notice
        actions={
          <Button variant="primary" onClick={() => void navigate(waitingAddress() ?? '/pdf-tools')}>
            {waiting.tool.name(t)}
          </Button>
        }
      >
        {t('workflowEditor.waiting', '{file} waits for you.', { file: waiting.file.name })}
      </Notice>
    )
  }
  if (!error) return null
  const file = error.details?.file
  // No file is passed, so the helper isn't compared with what the tool accepts.
  const helper = findHelper(error)
  // An invalid type with a known file gets a text that names it, because the general text for that
  // code speaks of pages and files without a name.
  return (
    <Notice tone="error" onClose={closeOutcome}>
      {error.code === 'FILE_TYPE_INVALID' && file
        ? t('ui.upload.refused', '{names} can’t be used here. Choose another file.', { names: file })
        : errorText(error)}{' '}
      {helper && t('workflowEditor.helper', 'Put “{tool}” in front.', { tool: helper.name(t) })}
    </Notice>
  )
}
