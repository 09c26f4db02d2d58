/** The id that somebody of the crew has where providers of gear are listed, such as for their pick-ups. */
export const crewProviderId = (memberId: string): string => `__crew_${memberId}__`
