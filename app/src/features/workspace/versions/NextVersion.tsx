import { useState } from 'react'
import { updateProject, useProject } from '@/core/projects'
import { faultOfVersion, withNextVersion } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button, TextField } from '@/shared/components'

/** Lets whoever joins a production go on from its number: the next list is v7, though it is the first one here. */
export function NextVersion({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const [text, setText] = useState<string | null>(null)
  if (!project) return null
  if (text === null) {
    return (
      <Button variant="link" size="sm" onClick={() => setText(String(project.version ?? 1))}>
        {t('workspace.versions.setNumber', 'Change the number')}
      </Button>
    )
  }
  const version = Number(text.replace(/^v/i, ''))
  const fault = faultOfVersion(project, version)
  const apply = () => {
    if (fault || version === project.version) return
    updateProject(project.id, (current) => withNextVersion(current, version), {
      actionDescription: t('workspace.versions.setNumber', 'Change the number'),
    })
  }
  const finish = () => {
    apply()
    if (!fault) setText(null)
  }
  return (
    <div className="line items-end next-version">
      <TextField
        autoFocus
        label={t('workspace.versions.next', 'Next version')}
        inputMode="numeric"
        autoComplete="off"
        value={text}
        onChange={setText}
        error={
          fault === 'taken'
            ? t('workspace.versions.taken', 'Version {version} is kept already: choose another number.', {
                version,
              })
            : fault && t('workspace.versions.noNumber', 'Write a whole number from 1 on.')
        }
        // Whoever exports next means this number. The field stays: without it the button would move under the press.
        onBlur={apply}
        onKeyDown={(event) => {
          if (event.key !== 'Enter') return
          event.preventDefault()
          finish()
        }}
      />
      <Button onClick={finish}>{t('workspace.versions.apply', 'Apply')}</Button>
    </div>
  )
}
