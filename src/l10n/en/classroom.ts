export const classroom = {
  free: 'Free mode',
  deleteRecordConfirm: 'Delete this record?',
  aiFitnessClassroom: 'AI Fitness Classroom',
  allTutorials: 'All courses',
  searchTutorials: 'Search courses / coaches / equipment',
};
