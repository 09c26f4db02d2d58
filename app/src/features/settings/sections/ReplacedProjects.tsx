import type { ImportPreview } from '@/data/storageService'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'
import { describeField, nameOf } from '@/shared/components/recordWords'
import './ReplacedProjects.css'

const rowsShown = 5

interface ReplacedProjectsProps {
  projects: NonNullable<ImportPreview['replaced']>
  keepsBackups: boolean
}

/** Names the projects that give way to a newer version, with what only the ones here have. */
export function ReplacedProjects({ projects, keepsBackups }: ReplacedProjectsProps) {
  const { t, tPlural } = useTranslation()
  return (
    <Notice
      tone="warning"
      className="replaced-projects"
      title={tPlural('settings.import.replaced.title', projects.length, {
        one: 'A project here is replaced by its newer version',
        other: '{count} projects here are replaced by their newer versions',
      })}
    >
      <ul>
        {projects.map(({ id, name, lost }) => {
          const named = lost.filter((row) => nameOf(row))
          const shown = named.slice(0, rowsShown).map((row) => describeField(t, [], row))
          const others = named.length - shown.length
          return (
            <li key={id}>
              {name || t('project.untitled', 'Untitled project')}
              {shown.length > 0 && (
                <small className="muted">
                  {t('settings.import.replaced.lost', 'Not in the backup: {rows}', {
                    rows: shown.join('; '),
                  })}
                  {others > 0 && ` + ${others}`}
                </small>
              )}
            </li>
          )
        })}
      </ul>
      <p>
        {keepsBackups
          ? t(
              'settings.import.replaced.copy',
              'What was changed here alone is afterwards under “Automatic backups”, in “Copy from before an import”. “Restore” brings it back.',
            )
          : t(
              'settings.import.replaced.noCopy',
              'This window keeps no copy of what was changed here alone. Save a backup to a file first.',
            )}
      </p>
    </Notice>
  )
}
