/*
 * Shows what a run of the rules would change in a project and applies what stays ticked. The
 * generation goes into `useProposal`, which splits it into new rows, removals, surplus, reworded
 * rows and kept units, and holds the ticks. Submitting passes the chosen part to `useApplyGear`
 * and closes the dialog. Without a generation a loading line appears, and with nothing to tick
 * `NothingToAdd` explains why. Excluding gear or suggesting it again takes another path: it
 * updates the project at once and does not wait for the confirm button.
 */
import { EyeOff } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'
import { updateProject, useProject } from '@/core/projects'
import { failureText, ruleName } from '@/data/auto-gear'
import { allCameraPackages, camerasOf, categoryDisplayName, describeNotes } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog, IconButton, Notice, Tapes } from '@/shared/components'
import { formatQuantity } from '@/shared/utils/quantity'
import type { Project } from '@/types'
import { sumGear } from '../ruleOutcomes'
import { useAutoGearGeneration } from '../useAutoGearGeneration'
import { useAutoGearRules } from '../useAutoGearRules'
import { excludeGear, exclusionsOf, includeGear } from './exclusions'
import { NothingToAdd } from './NothingToAdd'
import { countEarlier, type ProposedRow } from './proposedRows'
import { KeptGear, SurplusGear } from './SurplusGear'
import { useApplyGear } from './useApplyGear'
import { useProposal } from './useProposal'
import './GenerateGearDialog.css'

interface GenerateGearDialogProps {
  projectId: string
  onClose: () => void
}

/** Everything that the rules would add, with a tick for each row. Nothing changes before it is confirmed. */
export default function GenerateGearDialog({ projectId, onClose }: GenerateGearDialogProps) {
  const { t, tPlural } = useTranslation()
  const project = useProject(projectId)
  const { rules } = useAutoGearRules(projectId)
  const generation = useAutoGearGeneration(projectId)
  const apply = useApplyGear(projectId)
  // `off` holds the keys that are unticked, so whatever is not in it counts as ticked, including a
  // row that turns up later. `chosen` is the part of the proposal that will be applied, and `kept`
  // cannot be ticked at all.
  const { rows, removed, surplus, reworded, kept, off, chosen, choose } = useProposal(generation)
  // New rows have no id yet and go by `key`, the other three by the id of their row. Both kinds
  // share the one set `off`, so a key must not equal an id.
  const all = [...rows.map(({ key }) => key), ...[...removed, ...surplus, ...reworded].map(({ id }) => id)]
  // Decides the words on the button: three new rows alone read 'Add 3 items', but with one removal
  // ticked as well it becomes 'Update gear list'.
  const changeCount = chosen.removedIds.size + chosen.surplus.length + chosen.reworded.length
  // With five entries in `all` and two of them ticked this is 2: the summary says '2 of 5 chosen'
  // and the box for all is indeterminate. At 5 it is checked, at 0 it is empty.
  const ticked = chosen.rows.length + changeCount
  // Rules that did not fire for a reason other than an error are left out here, and so is
  // everything while there is no generation yet.
  const failed = generation?.evaluation.unfiredRules.filter(({ reason }) => reason === 'error') ?? []
  // The rules answer a moment after the dialog opened; from then on Enter takes what they propose.
  const confirm = useRef<HTMLButtonElement>(null)
  // A boolean, so that the effect below runs when a proposal appears or vanishes and not at every
  // tick. With `all` as the dependency, a new array at each render would pull the focus back to
  // the button again and again.
  const hasProposal = all.length > 0
  useEffect(() => {
    if (hasProposal) confirm.current?.focus({ preventScroll: true })
  }, [hasProposal])
  // Stands after the hooks, because React needs the same hooks in the same order at every render,
  // also once the project is gone.
  if (!project) return null
  // With nothing ticked it neither applies nor closes, so a submit by Enter leaves the dialog
  // open. Otherwise the change is made first and the dialog closes after it.
  const submit = () => {
    if (!ticked) return
    apply(rules, chosen)
    onClose()
  }
  // The body has three states: no generation yet, entries to tick, or nothing to tick. Failed
  // rules stand above it and the kept and excluded gear below it in each of these states, because
  // they matter even when nothing is proposed.
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={640}
      className="gear-proposal"
      data-tour="generate-gear-dialog"
      title={t('autoGear.generate.title', 'Generate gear')}
      onSubmit={submit}
      initialFocus={hasProposal ? confirm : undefined}
      summary={
        all.length > 0 &&
        t('autoGear.generate.chosen', '{chosen} of {count} chosen', { chosen: ticked, count: all.length })
      }
      actions={
        all.length > 0 ? (
          <>
            <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
            <Button
              ref={confirm}
              data-tour="dialog-action"
              type="submit"
              variant="primary"
              disabledReason={
                ticked ? undefined : t('autoGear.generate.nothingChosen', 'Tick what you want to have.')
              }
            >
              {changeCount
                ? t('autoGear.generate.apply', 'Update gear list')
                : tPlural('autoGear.generate.add', chosen.rows.length, {
                    one: 'Add item',
                    other: 'Add {count} items',
                  })}
            </Button>
          </>
        ) : (
          <Button onClick={onClose}>{t('ui.close', 'Close')}</Button>
        )
      }
    >
      {failed.map(({ ruleId, errorMessage }) => {
        // Stays undefined when no rule has this id; the title then falls back to the id.
        const rule = rules.find(({ id }) => id === ruleId)
        return (
          <Notice
            key={ruleId}
            tone="warning"
            title={t('autoGear.generate.failed', '{rule} did not run', {
              rule: rule ? ruleName(rule, t) : ruleId,
            })}
          >
            {failureText(t, rule, errorMessage)}
          </Notice>
        )
      })}
      {!generation ? (
        <p className="secondary">{t('autoGear.generate.loading', 'Reading the device catalog')}</p>
      ) : all.length ? (
        <>
          <Checkbox
            className="all"
            checked={ticked === all.length}
            indeterminate={ticked > 0 && ticked < all.length}
            onChange={(isOn) => choose(all, isOn)}
          >
            {t('autoGear.generate.all', 'All')}
          </Checkbox>
          <Groups project={project} rows={rows}>
            {(row) => (
              <ProposedGear
                key={row.key}
                row={row}
                listedCount={countEarlier(project, row)}
                isOn={!off.has(row.key)}
                onChoose={(isOn) => choose([row.key], isOn)}
                onExclude={() =>
                  updateProject(projectId, (current) => excludeGear(current, row.name), {
                    actionDescription: t('autoGear.exclude.undo', 'Never suggest {name}', { name: row.name }),
                  })
                }
              />
            )}
          </Groups>
          {removed.length + surplus.length > 0 && (
            <section>
              <h3>
                {t('autoGear.generate.leaving', 'Leaves the list')}
                {surplus.length > 0 && (
                  <span className="muted">
                    {t('autoGear.generate.surplus', 'No rule asks for it any more')}
                  </span>
                )}
              </h3>
              <ul>
                {removed.map(({ id, name, quantity }) => (
                  <li key={id}>
                    <Checkbox checked={!off.has(id)} onChange={(isOn) => choose([id], isOn)}>
                      <span className="grow">
                        <b>{formatQuantity(quantity)}×</b> {name}
                      </span>
                    </Checkbox>
                  </li>
                ))}
                {surplus.map((units) => (
                  <li key={units.id}>
                    <Checkbox checked={!off.has(units.id)} onChange={(isOn) => choose([units.id], isOn)}>
                      <SurplusGear units={units} />
                    </Checkbox>
                  </li>
                ))}
              </ul>
            </section>
          )}
          {reworded.length > 0 && (
            <section>
              <h3>{t('autoGear.generate.reworded', 'Needed for something else by now')}</h3>
              <ul>
                {reworded.map(({ id, name, quantity, notes }) => (
                  <li key={id}>
                    <Checkbox checked={!off.has(id)} onChange={(isOn) => choose([id], isOn)}>
                      <span className="grow">
                        <span className="name">
                          <b>{formatQuantity(quantity)}×</b> {name}
                        </span>
                        <small className="muted">{describeNotes(t, notes)}</small>
                      </span>
                    </Checkbox>
                  </li>
                ))}
              </ul>
            </section>
          )}
        </>
      ) : (
        <NothingToAdd project={project} generation={generation} />
      )}
      <KeptGear units={kept} />
      <ExcludedGear project={project} />
    </Dialog>
  )
}

/** The proposed rows by category; those of temporary packages by their card. */
function Groups({
  project,
  rows,
  children,
}: {
  project: Project
  rows: readonly ProposedRow[]
  children: (row: ProposedRow) => ReactNode
}) {
  const { t } = useTranslation()
  // A Map keeps the order of insertion, so the groups appear in the order in which their first
  // rows come. Sorting is left to whoever made the rows.
  const groups = new Map<string, ProposedRow[]>()
  for (const row of rows) {
    // The pair is encoded as JSON so that two different pairs cannot run together into one key. A
    // row without a card gives `["Power",null]` and one for card t gives `["Power","t"]`, hence
    // two sections of the same category.
    const key = JSON.stringify([row.category, row.packageCardId])
    groups.set(key, [...(groups.get(key) ?? []), row])
  }
  return [...groups].map(([key, members]) => {
    // A group comes into being together with its first row, so index 0 exists. Its members share
    // category and card, and the first can speak for them.
    const { category, packageCardId } = members[0] as ProposedRow
    // Without a match the heading shows the category alone.
    const card = allCameraPackages(project).find(({ id }) => id === packageCardId)
    return (
      <section key={key}>
        <h3>
          {categoryDisplayName(t, category)}
          {card && <span className="muted">{card.label}</span>}
        </h3>
        <ul>{members.map(children)}</ul>
      </section>
    )
  })
}

interface ProposedGearProps {
  row: ProposedRow
  /** Units that the list has already. */
  listedCount: number
  isOn: boolean
  onChoose: (isOn: boolean) => void
  onExclude: () => void
}

/**
 * One proposed row with its tick, its reasons and the button that excludes it. The units that it
 * replaces are split by name: the same gear counts as taken over from another camera, different
 * gear as replaced. It holds no state; both actions go up to the dialog.
 */
function ProposedGear({ row, listedCount, isOn, onChoose, onExclude }: ProposedGearProps) {
  const { t } = useTranslation()
  // Upper and lower case do not matter, so 'sun hood' and 'Sun Hood' are the same gear.
  const isSame = ({ name }: { name: string }) => name.toLowerCase() === row.name.toLowerCase()
  const replaced = row.replaces.filter((units) => !isSame(units))
  // `cameras` has one entry for each unit. If a row 'Cable X' replaces 'cable x' for two cameras
  // and 'Cable Y' for one, this gives 2, and the one Cable Y lands in `replaced`.
  const taken = row.replaces.filter(isSame).reduce((sum, { cameras }) => sum + cameras.length, 0)
  // Conditions that do not hold leave `false`, and there may be no reason to describe. The filter
  // drops both, so that the joined line has no separators without text between them.
  const facts = [
    describeNotes(t, row.notes),
    listedCount > 0 && t('autoGear.generate.onList', '{count} on the list already', { count: listedCount }),
    taken > 0 && t('autoGear.generate.takenOver', '{count} from another camera', { count: taken }),
    replaced.length > 0 &&
      t('autoGear.generate.replaces', 'replaces {gear}', {
        gear: sumGear(replaced.map(({ name, cameras }) => ({ name, qty: cameras.length })))
          .map(({ name, quantity }) => `${formatQuantity(quantity)}× ${name}`)
          .join(', '),
      }),
  ].filter(Boolean)
  // `camerasOf` reads a gear item, which the row is not yet. So one is put together from its
  // quantity, with the slots as camera assignments, and the tapes need just the index of each
  // camera found.
  const cameras = camerasOf({ id: '', name: '', quantity: row.quantity, cameraAssignments: row.slots })
  return (
    <li>
      <Checkbox checked={isOn} onChange={onChoose}>
        <span className="grow">
          <span className="name">
            <b>{formatQuantity(row.quantity)}×</b> {row.name}{' '}
            <Tapes cameras={cameras.map(({ index }) => index)} />
          </span>
          {facts.length > 0 && <small className="muted">{facts.join(' · ')}</small>}
        </span>
      </Checkbox>
      <IconButton
        icon={EyeOff}
        size="sm"
        label={t('autoGear.exclude.action', 'Never suggest {name} in this project', { name: row.name })}
        onClick={onExclude}
      />
    </li>
  )
}

/** What this project never wants, with the way back. */
function ExcludedGear({ project }: { project: Project }) {
  const { t } = useTranslation()
  // Read from the project at each render, so gear that was excluded in the list above turns up
  // here while the dialog is still open.
  const excluded = exclusionsOf(project)
  if (!excluded.length) return null
  // The name is both the React key and what `includeGear` looks for, so 'Suggest again' lifts
  // every entry with exactly this name.
  return (
    <section>
      <h3>{t('autoGear.exclude.title', 'Never suggested in this project')}</h3>
      <ul>
        {excluded.map(({ itemName }) => (
          <li key={itemName}>
            <span className="grow muted">{itemName}</span>
            <Button
              size="sm"
              variant="link"
              onClick={() =>
                updateProject(project.id, (current) => includeGear(current, itemName), {
                  actionDescription: t('autoGear.exclude.back', 'Suggest again'),
                })
              }
            >
              {t('autoGear.exclude.back', 'Suggest again')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}
