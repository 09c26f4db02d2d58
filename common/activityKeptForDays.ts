/** For how long the server keeps who did what. Its database has the same number, in `remove_old_activity`. */
export const activityKeptForDays = 90
