declare module 'des.js' {
  interface Options {
    type: 'encrypt' | 'decrypt';
    key: number[];
    iv?: number[];
    padding?: boolean;
  }
  interface Cipher {
    update(data: number[]): number[];
    final(): number[];
  }
  interface CipherKind {
    create(options: Options): Cipher;
  }
  const des: {DES: CipherKind; EDE: CipherKind; CBC: {instantiate(kind: CipherKind): CipherKind}};
  export default des;
}
