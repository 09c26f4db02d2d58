import { useState } from 'react'
import { type EntryKind, entryKinds, type FeedConfig } from '@/data/calendar'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { useTranslation } from '@/i18n'
import { Checkbox, Combobox, FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import type { Project } from '@/types'
import { kindLabel } from '../kindLabel'
import './FeedsRoute.css'

interface FeedDialogProps {
  projects: readonly Project[]
  gear: readonly OwnedGearItem[]
  /** The project that is chosen at first. */
  projectId: string
  /** The words on the button. */
  action: string
  title: string
  /** Answers false when the feed was not made. */
  onSubmit: (feed: { name: string; config: FeedConfig }) => unknown
  onClose: () => void
}

const everything = {
  name: '',
  types: [...entryKinds] as readonly EntryKind[],
  projectId: null as string | null,
  gearId: null as string | null,
}

/** What a calendar for other applications holds. */
export function FeedDialog({
  projects,
  gear,
  projectId: firstProjectId,
  action,
  title,
  onSubmit,
  onClose,
}: FeedDialogProps) {
  const { t, locale } = useTranslation()
  const standardNameOf = ({ projectId, gearId }: typeof everything) =>
    projects.find(({ id }) => id === projectId)?.name ||
    gear.find(({ id }) => id === gearId)?.label ||
    t('navigation.pages.calendar', 'Calendar')
  const [first] = useState(() => ({
    ...everything,
    projectId: projects.find(({ id }) => id === firstProjectId)?.id ?? null,
  }))
  const form = useDraft(first, {
    name: 'feed',
    save: (_, feed) =>
      onSubmit({
        name: feed.name.trim() || standardNameOf(feed),
        config: {
          ...(!feed.gearId && feed.types.length < entryKinds.length && { types: [...feed.types] }),
          ...(feed.projectId && { projectId: feed.projectId }),
          ...(feed.gearId && { gearId: feed.gearId }),
          timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone,
          language: locale,
        },
      }),
  })
  const { types, projectId, gearId } = form.values
  return (
    <FormDialog
      form={form}
      title={title}
      action={action}
      disabledReason={
        gearId || types.length ? undefined : t('calendar.feeds.needsKind', 'Choose first what it shows')
      }
      onClose={onClose}
    >
      <TextField
        label={t('calendar.feeds.name', 'Name')}
        placeholder={standardNameOf(form.values)}
        maxLength={100}
        autoComplete="off"
        {...form.field('name')}
      />
      {projects.length > 0 && !gearId && (
        <Combobox
          label={t('calendar.feeds.project', 'Project')}
          placeholder={t('calendar.feeds.allProjects', 'All projects')}
          value={projectId}
          onChange={(id) => form.set({ projectId: id })}
          options={projects.map((project) => ({
            value: project.id,
            label: project.name || t('project.untitled', 'Untitled project'),
          }))}
        />
      )}
      {gear.length > 0 && !projectId && (
        <Combobox
          label={t('calendar.feeds.gear', 'Only one item of own gear')}
          placeholder={t('calendar.feeds.noGear', 'Everything')}
          value={gearId}
          onChange={(id) => form.set({ gearId: id })}
          options={gear.map(({ id, label }) => ({ value: id, label: label || id }))}
        />
      )}
      {!gearId && (
        <fieldset className="feed-kinds">
          <legend>{t('calendar.filter.kinds', 'Show')}</legend>
          {entryKinds.map((kind) => (
            <Checkbox
              key={kind}
              checked={types.includes(kind)}
              onChange={(isOn) =>
                form.set({
                  types: entryKinds.filter((one) => (one === kind ? isOn : types.includes(one))),
                })
              }
            >
              {kindLabel(kind, t)}
            </Checkbox>
          ))}
        </fieldset>
      )}
    </FormDialog>
  )
}
