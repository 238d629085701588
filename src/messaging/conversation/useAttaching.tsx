import {useState} from 'react';
import {useInFront} from '../../core/navigation/useInFront';
import {currentOwner} from '../../core/session/WorkOwner';
import {useT} from '../../i18n';
import {pickFile} from '../../platform/FilePicker';
import {deleteFile} from '../../platform/Files';
import {ActionSheet} from '../kit/ActionSheet';
import type {Quote} from '../records';
import type {useMessageField} from '../useMessageField';
import {ChatCamera, type TakenPhoto} from './ChatCamera';
import {isPdf, sendFile} from './outbox';
import '../../core/camera/texts';
import '../texts/chat';
import '../texts/conversation';

const MB = 1_048_576;
/** The files that the server accepts. */
const PHOTO = {
  types: ['image/jpeg', 'image/png', 'image/webp', 'image/heic', 'image/heif'],
  extension: null,
  maxMb: 10,
  wrongKind: 'chat.notAPhoto',
  tooBig: 'chat.photoTooBig',
} as const;
const PDF = {
  types: ['application/pdf'],
  extension: '.pdf',
  maxMb: 15,
  wrongKind: 'chat.notAPdf',
  tooBig: 'chat.pdfTooBig',
} as const;
type FileKind = typeof PHOTO | typeof PDF;

interface AttachingOptions {
  conversationId: string;
  title: string;
  writing: ReturnType<typeof useMessageField<Quote>>;
  onSent: () => void;
}

/** Sends photos and PDFs to a conversation as soon as they are chosen. The text in the field becomes the caption. */
export function useAttaching({conversationId, title, writing, onSent}: AttachingOptions) {
  const {t} = useT();
  const inFront = useInFront();
  const [open, setOpen] = useState<'sheet' | 'camera' | null>(null);
  const close = () => setOpen(null);
  const notSaved = t('chat.notSavedErr', {error: t('phone.mayBeFull')});

  async function send(file: TakenPhoto, written = writing.text) {
    close();
    const owner = currentOwner();
    const caption = writing.take(written);
    const label = `${isPdf(file) ? 'PDF' : t('chat.photo')} · ${title || t('chat.message')}`;
    try {
      const {text: body, about} = caption;
      await sendFile({conversationId, file, body, replyToId: about?.id ?? null, label}, owner);
      onSent();
    } catch {
      void deleteFile(file.uri).catch(() => {});
      writing.putBack(caption, notSaved);
    }
  }

  async function choose({types, extension, maxMb, wrongKind, tooBig}: FileKind) {
    // What the member types while the phone reads the file is her next message, not the caption.
    const {text: written} = writing;
    try {
      const picked = await pickFile(types.join());
      if (!picked) return;
      // Some phones don't tell a file's type, and some let the member choose other types.
      const type = picked.type || types[0];
      const hasExtension = !extension || picked.name.toLowerCase().endsWith(extension);
      const name = hasExtension ? picked.name : picked.name + extension;
      if (!(types as readonly string[]).includes(type)) writing.setFileError(t(wrongKind));
      else if (picked.size > maxMb * MB) writing.setFileError(t(tooBig, {mb: maxMb}));
      else await send({uri: await picked.copy(), name, type}, written);
    } catch {
      if (inFront()) writing.setFileError(notSaved);
      // Reading a file from the cloud takes a while. A member who has left the page meanwhile is told when she returns.
      else writing.putBack({text: '', about: null}, notSaved);
    }
  }

  return {
    openAttachMenu: () => setOpen('sheet'),
    attachDialogs: (
      <>
        <ActionSheet
          visible={open === 'sheet'}
          title={t('chat.addFile')}
          onClose={close}
          options={[
            {label: t('chat.cam.take'), icon: 'camera', onPress: () => setOpen('camera')},
            {
              label: t('chat.choosePhoto'),
              icon: 'photo',
              onPress: () => void choose(PHOTO),
            },
            {
              label: t('chat.attachPdf'),
              icon: 'doc',
              onPress: () => void choose(PDF),
            },
          ]}
        />
        <ChatCamera visible={open === 'camera'} onClose={close} onDone={send} />
      </>
    ),
  };
}
