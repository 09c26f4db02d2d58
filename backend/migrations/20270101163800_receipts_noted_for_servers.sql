-- Whatever writes a cost that was handed in, also a program of the server, finds the receipt that belongs to it.
alter function private.note_receipt security definer;
revoke execute on function private.note_receipt, private.take_late_receipt from public;
