import { useCallback, useEffect, useRef, useState } from 'react'

const armedFor = 3000

/** Deleting takes two presses: the first arms the button for three seconds. */
export function useDeleteConfirmation(deleteProject: (id: string) => void) {
  const [deleteConfirmationId, setDeleteConfirmationId] = useState<string | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const armedId = useRef<string>(null)
  useEffect(() => () => clearTimeout(timer.current), [])

  const arm = useCallback((id: string | null) => {
    clearTimeout(timer.current)
    armedId.current = id
    setDeleteConfirmationId(id)
    if (id) timer.current = setTimeout(() => arm(null), armedFor)
  }, [])

  const initDelete = (id: string) => {
    const isSecond = armedId.current === id
    arm(isSecond ? null : id)
    if (isSecond) deleteProject(id)
  }
  return { deleteConfirmationId, initDelete }
}
