/** Names a record among those of all kinds. */
export const entityKey = (type: string, id: string): string => `${type}::${id}`
