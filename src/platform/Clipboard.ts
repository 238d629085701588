export const Clipboard = {
  setString: (text: string): Promise<void> => navigator.clipboard.writeText(text),
};
