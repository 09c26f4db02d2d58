/** What the list of sessions is kept under; whatever ends some of them has it read anew. */
export const sessionsKey = ['auth-sessions']
