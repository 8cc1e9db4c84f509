export * from '#base/json.ts';
