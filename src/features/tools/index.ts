export * from './homeTools';
