export * from './resultTexts';
