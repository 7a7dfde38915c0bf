export * from './teacherProfile';
