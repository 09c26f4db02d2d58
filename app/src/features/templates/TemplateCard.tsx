import { Copy, FileDown, ListChecks, Pencil, Plus, Trash2 } from 'lucide-react'
import { memo, useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { addRecord, getRecords, inOneStep, offerUndo, removeRecord } from '@/core/records'
import { listCameraPackageLetters } from '@/data/projects'
import { type ProjectTemplate, templates } from '@/data/records/templates'
import { useTranslation } from '@/i18n'
import { Badge, Button, Menu, Slate, SlateCell, Tapes } from '@/shared/components'
import { ActionsOnFirstPress } from '@/shared/components/OnFirstPress'
import { TemplateDialog } from '@/shared/components/projects/TemplateDialog'
import { useStartFromTemplate } from '@/shared/hooks/projects/useStartFromTemplate'
import { formatDate } from '@/shared/utils/dates'
import { toSafeFileName } from '@/shared/utils/io/fileName'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { Category } from '@/types'
import { copyOfTemplate } from './copyOfTemplate'

// A file may hold anything in the sections that it brings along.
const countItems = (categories: Category[] | undefined) =>
  Array.isArray(categories) ? categories.reduce((sum, { items }) => sum + (items?.length ?? 0), 0) : 0

export const TemplateCard = memo(function TemplateCard({ template }: { template: ProjectTemplate }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [isEditing, setIsEditing] = useState(false)
  const { name, description, tags, lastUsed, useCount } = template
  const cameras = listCameraPackageLetters(template).map(({ index }) => index)
  const itemCount = countItems(template.categories) + countItems(template.temporaryGear)

  const gearPage = `/templates/${encodeURIComponent(template.id)}`
  const startProject = useStartFromTemplate(template.id)
  const remove = () => {
    const removed = inOneStep(() => removeRecord(templates, template.id))
    offerUndo(t('templates.deleted', '{name} deleted', { name }), removed)
  }
  const duplicate = () => addRecord(templates, copyOfTemplate(template, getRecords(templates)), { place: 0 })
  const exportFile = () =>
    saveFile(
      new Blob([JSON.stringify(template, null, 2)], { type: 'application/json' }),
      `${toSafeFileName(name)}.json`,
    )

  return (
    <li className="ui-card flex min-w-0 flex-col" data-tour="template-card">
      <header className="flex flex-1 items-start gap-2 pt-3 pr-2 pb-2.5 pl-3.5">
        <div className="grow">
          <h2 className="clip text-base font-semibold" title={name}>
            <Link to={gearPage}>{name}</Link>
          </h2>
          {description && <p className="muted line-clamp-2 text-xs">{description}</p>}
        </div>
        <ActionsOnFirstPress label={t('templates.menu.label', 'Actions for {name}', { name })}>
          {(trigger) => (
            <Menu
              defaultOpen
              trigger={trigger}
              items={[
                {
                  label: t('templates.menu.gear', 'Edit gear'),
                  icon: ListChecks,
                  onSelect: () => void navigate(gearPage),
                },
                {
                  label: t('templates.menu.edit', 'Edit details'),
                  icon: Pencil,
                  onSelect: () => setIsEditing(true),
                },
                { label: t('templates.menu.duplicate', 'Duplicate'), icon: Copy, onSelect: duplicate },
                {
                  label: t('templates.menu.export', 'Save as file'),
                  icon: FileDown,
                  onSelect: () => void exportFile(),
                },
                {
                  label: t('templates.menu.delete', 'Delete'),
                  icon: Trash2,
                  danger: true,
                  asksFirst: true,
                  onSelect: remove,
                },
              ]}
            />
          )}
        </ActionsOnFirstPress>
      </header>
      <Slate className="border-y border-line-subtle">
        <SlateCell className="grow" caption={t('templates.cameras', 'Cameras')}>
          {cameras.length ? <Tapes cameras={cameras} /> : <span className="muted">–</span>}
        </SlateCell>
        <SlateCell caption={t('templates.items', 'Items')}>{itemCount}</SlateCell>
        <SlateCell caption={t('templates.used', 'Used')}>{useCount || 0}×</SlateCell>
      </Slate>
      <footer className="flex flex-wrap items-center gap-1.5 py-2.5 pr-2.5 pl-3.5 text-xs">
        {Array.isArray(tags) &&
          tags.map((tag) => (
            <Badge key={tag} className="max-w-40" title={tag}>
              <span className="clip">{tag}</span>
            </Badge>
          ))}
        {lastUsed && (
          <span className="muted">
            {t('templates.lastUsed', 'Last on {date}', { date: formatDate(lastUsed) })}
          </span>
        )}
        <Button size="sm" icon={Plus} className="ml-auto" onClick={startProject}>
          {t('templates.start', 'New Project')}
        </Button>
      </footer>
      {isEditing && <TemplateDialog template={template} onClose={() => setIsEditing(false)} />}
    </li>
  )
})
