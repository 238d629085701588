import {discardJob, enqueueTogether, type QueueFile, type QueueJob} from '../../core/queue/jobQueue';
import {asList, asRecord, asText} from '../../core/readers';
import type {WorkOwner} from '../../core/session/WorkOwner';
import {messagesPath} from '../chatApi';
import {type ChatMessage, readMessage} from '../records';

/** A photo or PDF that isn't in its conversation yet. */
export interface OutboxItem {
  /** The job that sends the message. */
  jobId: string;
  /** The job that uploads the file; null once the queue has deleted it. */
  uploadId: string | null;
  body: string;
  file: Pick<QueueFile, 'uri' | 'name' | 'type'>;
  createdAt: string;
  status: 'saved' | 'sending' | 'refused';
  error: string | null;
}

export const isPdf = ({type}: {type: string}) => type === 'application/pdf';

const FILE_JOB = 'chat.file';
const MESSAGE_JOB = 'chat.fileMessage';

interface FileMessage {
  conversationId: string;
  file: {uri: string; name: string; type: string};
  body: string;
  replyToId: string | null;
  label: string;
}

/** Queues a file and the message that carries it. The message waits for the file's id, and both outlast a restart. */
export async function sendFile(
  {conversationId, file, body, replyToId, label}: FileMessage,
  owner: WorkOwner,
): Promise<void> {
  const job = {method: 'POST', signed: false, label, meta: {conversationId}} as const;
  const upload = {...job, kind: FILE_JOB, path: '/chat/files', files: [{field: 'file', ...file}]};
  const message = {
    ...job,
    kind: MESSAGE_JOB,
    meta: {conversationId, name: file.name, type: file.type},
    path: messagesPath(conversationId),
    sequence: `chat.${conversationId}`,
    fields: {body, ...(replyToId && {replyToId}), fileIds: ['']},
    after: {idPath: 'fileId', fieldPath: 'fileIds.0'},
  };
  await enqueueTogether([upload, message], owner);
}

const belongsTo = (conversationId: string) => (job: QueueJob) =>
  job.kind === MESSAGE_JOB && job.meta.conversationId === conversationId;

/** Empty until the upload has arrived. */
const fileIdOf = ({fields}: QueueJob) => asText(asList(fields.fileIds)[0]);

/** True if the message is in the list already. A live update can bring it before the server's response. */
const isInList = (messages: ChatMessage[], job: QueueJob) => {
  const fileId = fileIdOf(job);
  return fileId !== '' && messages.some(({attachments}) => attachments.some(({id}) => id === fileId));
};

/** Returns the files on their way to a conversation, oldest first. */
export function outboxOf(jobs: QueueJob[], conversationId: string, messages: ChatMessage[]): OutboxItem[] {
  return jobs
    .filter(belongsTo(conversationId))
    .filter(job => job.status !== 'received' && !isInList(messages, job))
    .map(message => {
      const upload = jobs.find(({id}) => id === message.after?.jobId);
      const {name, type} = message.meta;
      // The upload's response had no file id. The queue's error for that is in English, so the bubble shows its own text.
      const isUnlinked = message.rejected && upload?.status === 'received' && !fileIdOf(message);
      const isSending = [upload, message].some(job => job?.status === 'sending');
      return {
        jobId: message.id,
        uploadId: upload?.id ?? null,
        body: asText(message.fields.body),
        file: upload?.files[0] ?? {uri: '', name: asText(name), type: asText(type)},
        createdAt: message.createdAt,
        status: message.rejected
          ? ('refused' as const)
          : isSending
            ? ('sending' as const)
            : ('saved' as const),
        error: isSending || isUnlinked ? null : (message.error ?? upload?.error ?? null),
      };
    })
    .reverse();
}

/** Returns the messages with files that the queue has sent. */
export const sentFileMessages = (jobs: QueueJob[], conversationId: string): ChatMessage[] =>
  jobs
    .filter(belongsTo(conversationId))
    .map(({response}) => readMessage(asRecord(response)))
    .filter(message => message !== null);

export async function discardItem({jobId, uploadId}: OutboxItem) {
  await discardJob(jobId);
  if (uploadId) await discardJob(uploadId);
}
