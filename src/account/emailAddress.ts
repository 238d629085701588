export const EXAMPLE_EMAIL = 'amina@example.org';

export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(text);
