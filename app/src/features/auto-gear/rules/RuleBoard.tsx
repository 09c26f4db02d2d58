/*
 * Shows the rules of a manager as cards, by section or as a flat list of search results, and opens
 * the menu and the editor for one of them. The manager owns the rules: toggling, moving,
 * duplicating, removing and saving all go through it, and the board draws what comes back in
 * `manager.rules`. The board's own state is which rule is open in the editor and which card the
 * shared menu hangs on. Nothing is drawn until the manager has loaded its rules.
 */
import { ArrowDown, ArrowUp, Copy, FileDown, Pencil, Play, Plus, Trash2 } from 'lucide-react'
import { type ReactNode, useCallback, useState } from 'react'
import {
  type AutoGearRule,
  isFactoryRule,
  newRule,
  type RuleSection,
  ruleName,
  ruleSectionOf,
} from '@/data/auto-gear'
import { exportRuleToJson } from '@/data/auto-gear/services/presetStore'
import { useTranslation } from '@/i18n'
import { AnchoredMenu, Button, EmptyState, type MenuItem } from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { SortableList } from '@/shared/components/SortableItem'
import { useOpenRecord } from '@/shared/hooks/forms/useOpenRecord'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import type { RuleOutcome } from '../ruleOutcomes'
import { AutoGearRuleCard } from './AutoGearRuleCard'
import { RuleSearchBox } from './RuleSearchBox'
import { saveRuleFile } from './saveRuleFile'
import type { RuleManager } from './useRuleManager'
import { useRuleSearch } from './useRuleSearch'
import './RuleBoard.css'

/**
 * The dynamic import lets the editor be loaded apart from the board; `usePreload` is given the
 * same component, ahead of the first opening.
 */
const AutoGearRuleEditor = lazyWithRetry(() => import('./AutoGearRuleEditor'), {
  componentName: 'AutoGearRuleEditor',
})

interface RuleBoardProps {
  manager: RuleManager
  /** What each rule asks for in the open project; absent outside of one. */
  outcomes?: ReadonlyMap<string, RuleOutcome>
  /**
   * Without it the menu has no "Run now" entry.
   */
  onRunNow?: (rule: AutoGearRule) => void
  /** Buttons behind the search. */
  actions: ReactNode
  /** Stands above the list of rules. */
  notice?: ReactNode
}

/** The rules of a scope by section: searched, switched, put in order and edited. */
export function RuleBoard({ manager, outcomes, onRunNow, actions, notice }: RuleBoardProps) {
  const { t, tPlural } = useTranslation()
  const { rules } = manager
  const { search, setSearch, clearSearch, filteredRules, isFiltering } = useRuleSearch(rules, t)
  // Null means that no dialog is open. A new rule is put here too, although the manager's list
  // does not hold it until it is saved.
  const [opened, setEdited] = useState<AutoGearRule | null>(null)
  // The opened rule is matched against the present list, because that list can change while the
  // dialog is open; `isGone` is passed on to the editor.
  const { record: edited, isGone } = useOpenRecord(rules, opened)
  usePreload(AutoGearRuleEditor)
  // Counts over all rules, not over the search results, and so fits the total that stands beside
  // it.
  const onCount = rules.filter(({ enabled }) => enabled).length
  // Chooses among three wordings: a project that uses the rules from the settings, a project with
  // rules of its own, and no project at all. With 5 rules of which 3 are on, outside of a project,
  // it reads "5 rules, 3 on. They run from top to bottom."
  const ruleCount = () => {
    const on = { on: onCount }
    // Has to come first: the test of `projectId` alone further down would also catch projects that
    // merely share the rules.
    if (manager.projectId && !manager.isOwn) {
      return tPlural(
        'autoGear.rules.shared',
        rules.length,
        {
          one: '{count} rule from your settings, {on} on.',
          other: '{count} rules from your settings, {on} on. They run from top to bottom.',
        },
        on,
      )
    }
    return manager.projectId
      ? tPlural(
          'autoGear.rules.own',
          rules.length,
          {
            one: '{count} rule of this project, {on} on.',
            other: '{count} rules of this project, {on} on. They run from top to bottom.',
          },
          on,
        )
      : tPlural(
          'autoGear.rules.all',
          rules.length,
          {
            one: '{count} rule, {on} on.',
            other: '{count} rules, {on} on. They run from top to bottom.',
          },
          on,
        )
  }

  // One menu serves all cards. It keeps the rule together with the element it is anchored to, and
  // null closes it.
  const [menu, setMenu] = useState<{ rule: AutoGearRule; anchor: Element } | null>(null)
  // A stable function, so the cards do not get a new `onMenu` with each render. It stands above
  // the early return because React needs the same hooks in the same order on every render.
  const openMenu = useCallback((rule: AutoGearRule, anchor: Element) => setMenu({ rule, anchor }), [])
  const newLabel = t('autoGear.rules.new', 'New rule')

  // An edit of rules that are not the saved ones yet would replace those.
  if (!manager.isLoaded) return null

  // Builds the entries for one rule at the time the menu is drawn, so the places of its neighbours
  // come from the current order of the rules.
  const menuOf = (rule: AutoGearRule): MenuItem[] => {
    // Moving works within a section: the neighbour is the next rule of the same section, even if
    // rules of other sections lie between them in the full list.
    const neighbours = rules.filter((other) => ruleSectionOf(other) === ruleSectionOf(rule))
    const place = neighbours.indexOf(rule)
    // Returns a handler that exchanges two rules in the full list and leaves all others in place.
    // With A1, B1, A2, where A1 and A2 share a section, moving A2 up gives A2, B1, A1. Without a
    // neighbour the handler does nothing.
    const swapWith = (other: AutoGearRule | undefined) => () =>
      other &&
      manager.reorder(
        rules.map((entry) => {
          if (entry === rule) return other
          if (entry === other) return rule
          return entry
        }),
      )
    // For the first rule of a section the index is -1, which reads as undefined and disables the
    // entry; the last rule gets the same from `below`. During a search both are disabled, since
    // the cards on screen are then not the real neighbours.
    const above = neighbours[place - 1]
    const below = neighbours[place + 1]
    return [
      {
        edits: true,
        label: t('autoGear.rules.edit', 'Edit rule'),
        icon: Pencil,
        // Only opens the dialog; the manager hears of the rule when the editor saves.
        onSelect: () => setEdited(rule),
      },
      onRunNow && {
        label: t('autoGear.run.now', 'Run now'),
        edits: true,
        icon: Play,
        onSelect: () => onRunNow(rule),
      },
      {
        label: t('autoGear.rules.duplicate', 'Duplicate rule'),
        edits: true,
        icon: Copy,
        onSelect: () => manager.duplicate(rule),
      },
      {
        label: t('autoGear.rules.export', 'Export rule'),
        icon: FileDown,
        // The promise can be dropped because `saveRuleFile` reports a failed save to the user
        // itself.
        onSelect: () => void saveRuleFile('rule', ruleName(rule, t), exportRuleToJson(rule)),
      },
      'line',
      {
        label: t('autoGear.rules.up', 'Move up'),
        edits: true,
        icon: ArrowUp,
        disabled: isFiltering || !above,
        onSelect: swapWith(above),
      },
      {
        label: t('autoGear.rules.down', 'Move down'),
        edits: true,
        icon: ArrowDown,
        disabled: isFiltering || !below,
        onSelect: swapWith(below),
      },
      {
        label: t('autoGear.rules.delete', 'Delete rule'),
        icon: Trash2,
        danger: true,
        disabledReason: isFactoryRule(rule)
          ? t('autoGear.rules.isFactory', 'Comes with the app: switch it off instead.')
          : undefined,
        // A factory rule carries a `disabledReason` that points to switching it off instead; other
        // rules have none.
        onSelect: () => manager.remove(rule),
      },
    ]
  }
  // The position is taken from the full list, so a rule that is seventh keeps the number 7 when a
  // search leaves just two cards. Dragging is off while a search is on.
  const card = (rule: AutoGearRule) => (
    <AutoGearRuleCard
      key={rule.id}
      rule={rule}
      position={rules.indexOf(rule) + 1}
      outcome={outcomes?.get(rule.id)}
      canMove={!isFiltering}
      onToggle={manager.toggle}
      onEdit={setEdited}
      onMenu={openMenu}
    />
  )
  // A Map keeps the order of insertion, so the sections appear in the order in which their first
  // rules stand in the list, and a section without rules does not appear.
  const sections = new Map<RuleSection, AutoGearRule[]>()
  for (const rule of rules) {
    const section = ruleSectionOf(rule)
    // Appends in list order, which keeps the rules of a section in the order they have in the full
    // list.
    sections.set(section, [...(sections.get(section) ?? []), rule])
  }

  // The sortable list gets all rules even when a search hides some, so `reorder` always works on
  // the complete order and not on an extract of it.
  return (
    <div className="rule-board">
      <div className="tools">
        <RuleSearchBox {...{ search, setSearch, clearSearch, t }} />
        <span className="muted grow facts">{ruleCount()}</span>
        {actions}
        <Button
          data-edits
          icon={Plus}
          className="add"
          data-tour="new-rule"
          aria-label={newLabel}
          onClick={() => setEdited(newRule())}
        >
          <span className="desk">{newLabel}</span>
        </Button>
      </div>
      {notice}
      {filteredRules.length > 0 ? (
        <SortableList items={rules} onReorder={manager.reorder}>
          <div className="ui-card rules">
            {isFiltering
              ? filteredRules.map(card)
              : [...sections].map(([section, members]) => (
                  <section key={section}>
                    <h2>
                      {t(`autoGear.sections.${section}`, section)}
                      <span className="muted">{members.length}</span>
                    </h2>
                    {members.map(card)}
                  </section>
                ))}
          </div>
        </SortableList>
      ) : (
        <EmptyState
          illustration="search"
          title={t('autoGear.rules.noMatch', 'No rule matches “{query}”', { query: search })}
          action={{ label: t('autoGear.clearSearch', 'Clear search'), onClick: clearSearch }}
        />
      )}
      <AnchoredMenu
        anchor={menu?.anchor ?? null}
        align="end"
        items={menu ? menuOf(menu.rule) : []}
        onClose={() => setMenu(null)}
      />
      {edited && (
        <DialogOnDemand onClose={() => setEdited(null)}>
          <AutoGearRuleEditor
            rule={edited}
            isGone={isGone}
            projectId={manager.projectId}
            onClose={() => setEdited(null)}
            onSave={(rule) => {
              // Goes to the manager before the dialog closes. The rule may be new or changed; both
              // take this path.
              manager.save(rule)
              setEdited(null)
            }}
          />
        </DialogOnDemand>
      )}
    </div>
  )
}
