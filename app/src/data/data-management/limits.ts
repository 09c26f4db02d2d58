/** Texts in characters, lists in entries. */
export const offloadLimits = {
  cardLabel: 64,
  episodeName: 200,
  soundText: 500,
  trackText: 200,
  tracks: 64,
  drives: 3,
  mixerName: 200,
} as const
