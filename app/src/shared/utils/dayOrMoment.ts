/**
 * What devices note by themselves for a whole day stands at midnight in Greenwich, so that all write the same. It is that
 * day everywhere; any other time stays a moment.
 */
export const dayOrMoment = (stamp: string): string => stamp.replace(/T00:00:00\.000Z$/, '')
