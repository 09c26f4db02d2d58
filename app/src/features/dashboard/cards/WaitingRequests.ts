import { useEffect } from 'react'
import { useWaitingRequests } from '@/core/collab/changeRequests'

interface WaitingRequestsProps {
  /** Gets how many wait for this person, by project. */
  onCount: (counts: Readonly<Record<string, number>>) => void
}

/** Counts in which projects somebody asks for a change. Draws nothing: the first look at the board does without. */
export default function WaitingRequests({ onCount }: WaitingRequestsProps): null {
  const counts = useWaitingRequests()
  useEffect(() => onCount(counts), [counts, onCount])
  return null
}
