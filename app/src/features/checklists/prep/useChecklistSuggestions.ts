import { useState } from 'react'
import { type ChecklistSuggestion, type ProposedLine, splitSuggestions } from '@/data/checklists'

const nothing: readonly ChecklistSuggestion[] = []

/** Proposed tasks, to be looked through before they join the list. */
export function useChecklistSuggestions({ existingItems }: { existingItems: readonly { label: string }[] }) {
  const [isPreviewOpen, setIsPreviewOpen] = useState(false)
  const [{ suggestions, duplicates }, setFound] = useState({ suggestions: nothing, duplicates: nothing })
  const [selectedIds, setSelectedIds] = useState<ReadonlySet<string>>(new Set())
  const selectAll = () => setSelectedIds(new Set(suggestions.map(({ id }) => id)))
  return {
    suggestions,
    duplicates,
    isPreviewOpen,
    selectedIds,
    selectedCount: selectedIds.size,
    totalCount: suggestions.length,
    duplicateCount: duplicates.length,
    generate(lines: readonly ProposedLine[]) {
      const found = splitSuggestions(lines, existingItems)
      setFound(found)
      setSelectedIds(new Set(found.suggestions.map(({ id }) => id)))
      setIsPreviewOpen(true)
    },
    toggleSelection(id: string) {
      const next = new Set(selectedIds)
      if (!next.delete(id)) next.add(id)
      setSelectedIds(next)
    },
    selectAll,
    selectNone: () => setSelectedIds(new Set()),
    getSelectedItems: () => suggestions.filter(({ id }) => selectedIds.has(id)),
    closePreview() {
      setIsPreviewOpen(false)
      setFound({ suggestions: nothing, duplicates: nothing })
      setSelectedIds(new Set())
    },
  }
}

export type ChecklistSuggestions = ReturnType<typeof useChecklistSuggestions>
