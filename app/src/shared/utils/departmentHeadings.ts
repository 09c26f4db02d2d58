/** What people call the column of departments, in lists of gear and of people. In lower case, without signs. */
export const departmentHeadings = 'department dept departement abteilung abt gewerk bereich'
