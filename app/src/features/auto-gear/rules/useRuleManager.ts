/*
 * Offers the rules of one scope together with the actions that change them, each with an undo. The
 * list for display comes from subscribing hooks, while the actions that build on the present list
 * read it from the stores when they are called. Each changed list goes through change, which
 * writes it and, where there is something to tell, shows a toast whose button puts the former
 * rules back. A project without rules of its own starts from a copy of the user's list at its
 * first edit, and that list itself stays as it was.
 */
import { useMemo } from 'react'
import { findProject, updateProject } from '@/core/projects'
import { restoreLastStep } from '@/core/records'
import {
  type AutoGearRule,
  getFactoryRules,
  inRunningOrder,
  normalizeRules,
  ruleName,
} from '@/data/auto-gear'
import { globalRules, writeGlobalRules } from '@/data/auto-gear/services/globalRulesStore'
import { useTranslation } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { generateId } from '@/shared/utils/generateId'
import { useAutoGearRules, useGlobalRules } from '../useAutoGearRules'

type RuleList = readonly AutoGearRule[]

/**
 * A rule with a known id keeps its place, and an unknown id goes to the end: saving b into [a, b]
 * gives [a, b], saving c gives [a, b, c].
 */
const withRule = (rules: RuleList, rule: AutoGearRule): RuleList =>
  rules.some(({ id }) => id === rule.id)
    ? rules.map((other) => (other.id === rule.id ? rule : other))
    : [...rules, rule]

/**
 * Leaves out id and enabled, so a rule that is switched off here still counts as the same rule.
 * The comparison is by text, so the order of the properties matters too.
 */
const contentOf = ({ id, enabled, ...content }: AutoGearRule): string => JSON.stringify(content)

/** Copies with ids of their own, without those that are there already. */
function missingIn(rules: RuleList, added: RuleList): AutoGearRule[] {
  const known = new Set(rules.map(contentOf))
  // Fresh ids are needed because replacing, removing and duplicating find a rule by its id alone.
  return added.filter((rule) => !known.has(contentOf(rule))).map((rule) => ({ ...rule, id: generateId() }))
}

export type RuleManager = ReturnType<typeof useRuleManager>

/**
 * The rules of one scope and everything that can be done with them: those of a project, or without one the user's
 * own for all projects. Whoever changes a rule in a project gives it rules of its own.
 */
export function useRuleManager(projectId?: string) {
  const { t, tPlural } = useTranslation()
  const globals = useGlobalRules()
  const ofProject = useAutoGearRules(projectId)
  // Both hooks above run in either scope, since React wants the same hooks at each render; only
  // their results are chosen between here.
  const {
    rules: stored,
    isOwn,
    isLoaded,
  } = projectId ? ofProject : { ...globals, rules: globals.value, isOwn: false }
  const rules = useMemo(() => inRunningOrder(stored), [stored])

  // The stored rules are no dependency: the actions read them when called, so they keep their
  // identity while rules change and still work on the latest list.
  const actions = useMemo(() => {
    const read = (): RuleList => {
      // An empty list in the project counts as no rules of its own, just as in useAutoGearRules,
      // and the user's list takes its place.
      const own = projectId ? normalizeRules(findProject(projectId)?.autoGearRules) : []
      return own.length ? own : globalRules.get()
    }
    /** Answers how the former rules come back. */
    const write = (next: RuleList | undefined, actionDescription: string): (() => void) => {
      // Without a next list, the user's own rules fall back to the factory rules, while a project
      // gets an empty list and so follows the user's rules again.
      if (!projectId) {
        const before = globalRules.get()
        writeGlobalRules(next ?? getFactoryRules())
        return () => void writeGlobalRules(before)
      }
      // Kept as it was stored, not normalized, so that undo puts back exactly this value, even
      // undefined.
      const before = findProject(projectId)?.autoGearRules
      const put = (autoGearRules: unknown) =>
        updateProject(projectId, (project) => ({ ...project, autoGearRules }), { actionDescription })
      put(next ?? [])
      return () => void put(before)
    }
    const change = (next: RuleList | undefined, description: string, message?: string) => {
      // Has to be asked before the write, because afterwards the project has a list of its own and
      // the answer would be lost.
      const wasShared = projectId && !normalizeRules(findProject(projectId)?.autoGearRules).length
      const putBack = write(next, description)
      const onClick = projectId ? restoreLastStep(putBack) : putBack
      const text =
        message ?? (wasShared && t('autoGear.rules.nowOwn', 'This project has rules of its own now'))
      // A toggle or save in a project that already has its own rules, or in the user's list, has
      // no text and so shows no toast.
      if (text) showToast({ message: text, action: { label: t('actions.undo', 'Undo'), onClick } })
    }
    const editLabel = t('autoGear.rules.edit', 'Edit rule')
    const replaceLabel = t('autoGear.rules.replace', 'Replace rules')

    return {
      toggle: (rule: AutoGearRule) =>
        change(withRule(read(), { ...rule, enabled: !rule.enabled }), editLabel),

      save: (rule: AutoGearRule) => change(withRule(read(), rule), editLabel),

      reorder: (next: RuleList) => change(inRunningOrder(next), t('autoGear.rules.reorder', 'Reorder rules')),

      duplicate(rule: AutoGearRule) {
        const copy = {
          ...rule,
          id: generateId(),
          name: t('autoGear.rules.copyName', '{name} (copy)', { name: ruleName(rule, t) }),
        }
        const list = read()
        // The copy lands right behind its original: at index 1 it is inserted at 2. If the rule is
        // gone from the list, -1 + 1 puts the copy at the front.
        const place = list.findIndex(({ id }) => id === rule.id)
        change(list.toSpliced(place + 1, 0, copy), t('autoGear.rules.duplicate', 'Duplicate rule'))
      },

      // Taking away the last rule of a project leaves an empty list, so the user's rules count
      // there again.
      remove: (rule: AutoGearRule) =>
        change(
          read().filter(({ id }) => id !== rule.id),
          t('autoGear.rules.delete', 'Delete rule'),
          t('autoGear.rules.deleted', '{name} deleted', { name: ruleName(rule, t) }),
        ),

      append(added: RuleList) {
        const list = read()
        const missing = missingIn(list, added)
        // With nothing to add there is no write and no undo, and a project that shares the user's
        // rules goes on sharing them.
        if (missing.length) {
          change(
            [...list, ...missing],
            t('autoGear.rules.add', 'Add rules'),
            tPlural('autoGear.rules.added', missing.length, {
              one: '1 rule added',
              other: '{count} rules added',
            }),
          )
        } else showToast({ message: t('autoGear.rules.known', 'These rules are all here already') })
      },

      replace: (next: RuleList) =>
        change(
          next,
          replaceLabel,
          tPlural('autoGear.rules.replaced', next.length, {
            one: '1 rule in place of the others',
            other: '{count} rules in place of the others',
          }),
        ),

      // In a project this writes the factory rules into the project itself and leaves the user's
      // list alone.
      restoreFactory: () =>
        change(
          getFactoryRules(),
          replaceLabel,
          t('autoGear.rules.restored', 'The rules are as they came with the app'),
        ),

      /** Gives up the project's own rules. */
      followGlobal: () =>
        change(
          undefined,
          replaceLabel,
          t('autoGear.rules.nowShared', 'This project uses your rules from Settings'),
        ),
    }
  }, [projectId, t, tPlural])

  return { projectId, rules, isOwn, isLoaded, ...actions }
}
