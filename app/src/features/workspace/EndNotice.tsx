import { useNavigate } from 'react-router'
import { keepProject } from '@/core/projects'
import { useRecord } from '@/core/records'
import { sharedProjects } from '@/data/records/sharedProjects'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { duplicate } from '@/shared/hooks/projects/duplicate'
import { formatDate } from '@/shared/utils/dates'

/** Whoever owns the project has deleted their account: the others can save it. */
export function EndNotice({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const endsAt = useRecord(sharedProjects, projectId)?.endsAt
  if (!endsAt) return null
  const keepCopy = () => {
    const copy = duplicate(projectId, keepProject)
    if (copy) void navigate(`/project/${copy.id}`)
  }
  return (
    <Notice
      tone="warning"
      className="m-4 mb-0"
      title={t('sharing.ends.title', 'This project ends on {date}', { date: formatDate(endsAt) })}
      actions={
        <Button size="sm" onClick={keepCopy}>
          {t('sharing.ends.keep', 'Keep a copy')}
        </Button>
      }
    >
      {t(
        'sharing.ends.text',
        'Its owner has deleted their account. On that day it disappears for everybody.',
      )}
    </Notice>
  )
}
