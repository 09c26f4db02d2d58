/*
 * Lays out the tab for a project's prep tasks: the groups in the middle, progress, suggestions,
 * load estimate and blank sheets beside them. usePrepChecklist supplies the tasks, and the rows,
 * the task menu, the templates and the suggestions all change them through that one object.
 * Proposals from gear, plan or AI tool meet in proposals.generate, wait in the panel for a choice
 * and only then reach add. The component itself keeps just what is open: a field for a new task, a
 * menu or a dialog.
 */
import { CalendarDays, ClipboardList, ListPlus, Plus, WandSparkles } from 'lucide-react'
import { useCallback, useState } from 'react'
import { findProject } from '@/core/projects'
import {
  buildChecklistProjectBrief,
  detectChecklistDepartments,
  linesForDepartments,
  type ProposedLine,
  planningLines,
} from '@/data/checklists'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, Segmented } from '@/shared/components'
import { TabPage } from '@/shared/components/projects/TabPage'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { useChecklistPdfExport } from '../useChecklistPdfExport'
import { useChecklistTemplates } from '../useChecklistTemplates'
import { AskAiDialog } from './AskAiDialog'
import { ChecklistTemplates } from './ChecklistTemplates'
import { LoadEstimate } from './LoadEstimate'
import { PrepGroup } from './PrepGroup'
import { PrepProgress } from './PrepProgress'
import { ScratchSheetButtons } from './ScratchSheetButtons'
import { SuggestionsPanel } from './SuggestionsPanel'
import { TaskMenu } from './TaskMenu'
import { useChecklistSuggestions } from './useChecklistSuggestions'
import { usePrepChecklist } from './usePrepChecklist'
import { usePrepGroups } from './usePrepGroups'
import './PrepChecklist.css'

/** What is tested, set and packed before the first day, and whether it fits into the van. */
export default function PrepChecklist({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  // The progress card, the groups and the lines from the plan all get this one value, so they
  // count from the same day.
  const today = useToday()
  const prep = usePrepChecklist(projectId)
  const { items, add } = prep
  const library = useChecklistTemplates()
  // Gets the tasks of the list, against which proposals are checked for what is already there.
  const proposals = useChecklistSuggestions({ existingItems: items })
  const { exportPdf } = useChecklistPdfExport(projectId, 'prep-checklist')
  // Key of the group whose field for a new task is open. One value serves the whole list, so
  // opening the field in one group closes it in another. usePrepGroups gets it too, because the
  // first task of an empty list needs a group to be written in before any item exists.
  const [addingTo, setAddingTo] = useState<string | null>(null)
  // The task whose menu is open and the button that was pressed for it; both are needed, as one
  // TaskMenu serves all rows.
  const [menu, setMenu] = useState<{ id: string; button: Element } | null>(null)
  // One value for both dialogs, so they cannot be open together.
  const [dialog, setDialog] = useState<'templates' | 'ai' | null>(null)
  // Has to stay the same function between renders. It is passed down to PrepRow, which is
  // memoised, and a new function each time would render every row again.
  const openMenu = useCallback((id: string, button: Element) => setMenu({ id, button }), [])
  const { groups, hasDays, order, setOrder } = usePrepGroups(projectId, items, addingTo)
  const title = t('checklists.prep', 'Prep checklist')

  // Lines go to the panel for a choice and leave the checklist alone for now. Without lines the
  // panel stays as it was and a toast gives the reason.
  const propose = (lines: readonly ProposedLine[], whyNone: string) =>
    lines.length ? proposals.generate(lines) : showToast({ message: whyNone })
  // Goes in two steps: a brief of the project yields its departments, and these pick the lines out
  // of the templates. The project is looked up at the press, so it is read as it stands then.
  const suggest = () => {
    const departments = detectChecklistDepartments(buildChecklistProjectBrief(findProject(projectId)))
    propose(
      linesForDepartments(library.templates, departments),
      t('checklists.suggest.noGear', 'The templates have no tasks for this gear list.'),
    )
  }
  // Unlike the suggestions from gear, these do not use the templates: planningLines derives them
  // from the project itself, counted from today. If the project cannot be found, nothing happens
  // and no toast appears.
  const suggestFromPlan = () => {
    const project = findProject(projectId)
    if (project) {
      propose(
        planningLines(project, today, t),
        t('checklists.plan.none', 'No shoot begins after today: crew and days suggest no more tasks.'),
      )
    }
  }
  // Follows the grouping on screen, so a list sorted by day is printed with the days as headings.
  // Groups without tasks are left out, such as one that is there only because somebody is about to
  // write into it. A task that was never ticked may have no checked value, hence the Boolean.
  const print = () =>
    exportPdf({
      title,
      groups: groups
        .filter((group) => group.items.length > 0)
        .map((group) => ({
          name: group.name,
          items: group.items.map(({ label, notes, checked, dueDate }) => ({
            label,
            notes,
            isDone: Boolean(checked),
            remark: formatDate(dueDate),
          })),
        })),
    })
  // Without tasks the paper is null, so the page has no checklist to export.
  usePageExport({
    paper: items.length ? { label: t('checklists.export', 'Export checklist'), make: print } : null,
  })

  // Empty state and list exclude each other by the number of groups, not of tasks. Pressing Add
  // task sets addingTo, which brings up a group with an open field in place of the empty state
  // while there is still no task. The choice between kind and day is offered only when hasDays is
  // set.
  return (
    <TabPage
      title={title}
      views={
        hasDays && (
          <Segmented
            label={t('checklists.groupBy', 'Group tasks')}
            value={order}
            onChange={(next) => {
              // The key belongs to a group of the order being left, so the open field is closed
              // along with the switch.
              setAddingTo(null)
              setOrder(next)
            }}
            segments={[
              { value: 'kind', label: t('checklists.byKind', 'By kind') },
              { value: 'day', label: t('checklists.byDay', 'By day') },
            ]}
          />
        )
      }
      actions={
        <Button
          data-edits
          icon={ClipboardList}
          data-tour="checklist-templates"
          onClick={() => setDialog('templates')}
        >
          {t('checklists.templates.open', 'Templates')}
        </Button>
      }
      more={[
        {
          label: t('checklists.suggest.fromGear', 'Suggest tasks from the gear list'),
          icon: ListPlus,
          edits: true,
          onSelect: suggest,
        },
        {
          label: t('checklists.suggest.fromPlan', 'Suggest tasks from crew and days'),
          icon: CalendarDays,
          edits: true,
          onSelect: suggestFromPlan,
        },
        {
          label: t('checklists.ai.open', 'Suggest tasks with an AI tool…'),
          icon: WandSparkles,
          edits: true,
          // The lines from this dialog go straight to proposals.generate without passing through
          // propose, so the toast for an empty result does not apply to them.
          onSelect: () => setDialog('ai'),
        },
      ]}
      aside={
        <>
          {items.length > 0 && <PrepProgress items={items} today={today} />}
          {proposals.isPreviewOpen && (
            <SuggestionsPanel
              proposals={proposals}
              onAdd={(lines) => add(lines.map((line) => ({ ...line, source: 'auto' })))}
            />
          )}
          <LoadEstimate projectId={projectId} />
          <ScratchSheetButtons projectId={projectId} />
        </>
      }
    >
      {groups.length === 0 && (
        <EmptyState
          illustration="list"
          title={t('checklists.empty.title', 'Nothing to tick off yet')}
          description={t('checklists.empty.text', 'Start with a template, or write down the first task.')}
          action={{
            label: t('checklists.empty.template', 'Choose a template'),
            icon: ClipboardList,
            edits: true,
            // The same dialog as the button in the header opens; this one is there for whoever
            // starts from nothing.
            onClick: () => setDialog('templates'),
          }}
        >
          <Button data-edits icon={Plus} onClick={() => setAddingTo('camera')}>
            {t('checklists.add', 'Add task')}
          </Button>
          <Button data-edits icon={ListPlus} onClick={suggest}>
            {t('checklists.suggest.fromGear', 'Suggest tasks from the gear list')}
          </Button>
          <Button data-edits icon={CalendarDays} onClick={suggestFromPlan}>
            {t('checklists.suggest.fromPlan', 'Suggest tasks from crew and days')}
          </Button>
        </EmptyState>
      )}
      {groups.length > 0 && (
        <div className="ui-card checklist">
          {groups.map((group) => (
            <PrepGroup
              key={group.key}
              {...{ group, prep, today }}
              isAdding={addingTo === group.key}
              onAdding={(isAdding) => setAddingTo(isAdding ? group.key : null)}
              onMenu={openMenu}
            />
          ))}
        </div>
      )}
      <TaskMenu tasks={prep} menu={menu} onClose={() => setMenu(null)} />
      {dialog === 'ai' && (
        <AskAiDialog projectId={projectId} onLines={proposals.generate} onClose={() => setDialog(null)} />
      )}
      {dialog === 'templates' && (
        <ChecklistTemplates kind="prep" tasks={prep} onClose={() => setDialog(null)} />
      )}
    </TabPage>
  )
}
