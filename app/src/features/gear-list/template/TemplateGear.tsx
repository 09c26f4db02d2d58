/*
 * Shows a template's gear with the same GearList that takes any holder, under a header of its own.
 * The outer component makes the holder and opens the undo history for the template, which the
 * header's undo and redo buttons depend on. The header reads the template record itself, so a
 * change of name or description renders it without the list.
 */
import { Pencil, Plus, Redo2, Undo2 } from 'lucide-react'
import { useEffect, useMemo, useState } from 'react'
import { templateHolder } from '@/core/projects/gearHolders'
import { openHistory, useRecord } from '@/core/records'
import { templates } from '@/data/records/templates'
import { useTranslation } from '@/i18n'
import { IconButton, PageHeader, SeoHead } from '@/shared/components'
import { TemplateDialog } from '@/shared/components/projects/TemplateDialog'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useStartFromTemplate } from '@/shared/hooks/projects/useStartFromTemplate'
import { useUndoRedo } from '@/shared/hooks/projects/useUndoRedo'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { usePageAction } from '@/shared/hooks/ui/usePageAction'
import { GearList } from '../GearList'
import './TemplateGear.css'

/** The gear list of a template: the one of projects, without what only a project has. */
export function TemplateGear({ templateId }: { templateId: string }) {
  // GearList gets the same holder object for as long as the id stays the same, instead of a new
  // one at each render.
  const holder = useMemo(() => templateHolder(templateId), [templateId])
  // When the id changes, React runs the cleanup for the old template first and then opens the
  // history of the new one. On leaving, null closes it, so no template's history stays open behind
  // another page.
  useEffect(() => {
    openHistory(templateId)
    return () => openHistory(null)
  }, [templateId])
  return (
    <div className="template-gear">
      <Head templateId={templateId} />
      <GearList holder={holder} />
    </div>
  )
}

/** Apart from the list: an edit of a row renders it, and nothing below. */
function Head({ templateId }: { templateId: string }) {
  const { t } = useTranslation()
  const template = useRecord(templates, templateId)
  const { undo, redo, canUndo, canRedo } = useUndoRedo()
  const [isNaming, setIsNaming] = useState(false)
  const isWide = useMediaQuery('(min-width: 1024px)')
  const isPhone = useMediaQuery('(max-width: 767px)')
  const startProject = useStartFromTemplate(templateId)
  // On phones the row for adding stands at the thumb; the card of the template starts projects there.
  usePageAction(
    'next',
    isPhone ? null : { label: t('templates.start', 'New Project'), icon: Plus, run: startProject },
  )
  // The record can vanish while the page is open, for example when the template is deleted. The
  // check stands after the hooks, which have to run at each render.
  if (!template) return null
  const { name, description } = template
  // Kept in a constant because two places take the buttons: the page header from 1024 px on, and
  // TopLineActions at every width.
  const buttons = (
    <>
      <IconButton icon={Undo2} label={t('actions.undo', 'Undo')} disabled={!canUndo} onClick={undo} />
      <IconButton icon={Redo2} label={t('actions.redo', 'Redo')} disabled={!canRedo} onClick={redo} />
      <IconButton
        icon={Pencil}
        label={t('templates.menu.edit', 'Edit details')}
        onClick={() => setIsNaming(true)}
      />
    </>
  )
  return (
    <>
      <SeoHead title={name} />
      <PageHeader
        title={name}
        subtitle={description}
        breadcrumbs={
          isWide
            ? [{ label: t('templates.title', 'Templates'), to: '/templates' }, { label: name }]
            : undefined
        }
        actions={isWide && buttons}
      />
      <TopLineActions>{buttons}</TopLineActions>
      {isNaming && <TemplateDialog template={template} onClose={() => setIsNaming(false)} />}
    </>
  )
}
